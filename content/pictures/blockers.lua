-- Closed cells: flat parcels seen from above, quiet, so that the open part of the board draws the eye.
group{ "blocker_icons", single = true }

mark{ "blocker_1", 96, 94, parcel .. parcelTape .. parcelLines .. parcelSeal }
for level = 2, 40 do
  mark{ "blocker_" .. level, 96, 94, parcel .. parcelLines .. emoji("1f512", 48, 33, 50) ..
    letters("Level " .. level, 48, 78, 19, "#7A4A22") }
end
