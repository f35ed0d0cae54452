#pragma once
class Owner;
void MoveTweens(double seconds);
class Animations {
  public:
    static void CancelAllOf(Owner& owner);
};
