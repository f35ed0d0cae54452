/*
 * Keeps a mesh for each graphic and rebuilds it when it is next needed, not when something
 * changes. Changed() merely marks it and asks for a redraw; GetMesh() rebuilds it if it is marked
 * or was built for another version of the sprites. Clips have no mesh and limit drawing and
 * pointer search to their area.
 */
#include "platform/ui/graphic.h"

#include "platform/objects/redraw.h"
#include "platform/objects/scenes.h"
#include "platform/render/sprites.h"
#include "platform/types/describe.h"
#include "platform/ui/painter.h"

namespace pond {

void Graphic::Changed() {
    builtFor_ = 0;
    // An inactive graphic keeps the mark until it is drawn again.
    if (IsActive()) Redraw();
}

void Graphic::FreeMesh() {
    builtFor_ = 0;
    mesh_ = {};
}

void FreeHiddenPictures(bool isChangingScreens) {
    for (const Scene* scene : TheScenes().Loaded()) {
        for (const Object* root : scene->Roots()) {
            for (Graphic* graphic : root->GetAllInChildren<Graphic>()) {
                if (!graphic->IsActive()) graphic->FreeMesh();
            }
        }
    }
    // Comes last, when the hidden meshes have released their pictures.
    gfx::FreeSprites(isChangingScreens);
}

void Graphic::SetColor(Color color) {
    if (std::exchange(color_, color) != color) Changed();
}

void Graphic::SetMaterial(std::shared_ptr<const gfx::Material> material) {
    material_ = std::move(material);
    // The mesh stays valid, since the material is only passed along when painting.
    if (IsActive()) Redraw();
}

const gfx::Mesh& Graphic::GetMesh() {
    // The version is stored before building, so a Changed() during the build resets it and leads
    // to another one.
    if (std::exchange(builtFor_, gfx::SpritesVersion()) != gfx::SpritesVersion()) {
        mesh_.Clear();
        Build(mesh_);
        // Modifiers run in the order of the components, each on the result of the one before.
        for (Component* component : Host().Components()) {
            auto* modifier = component->IsActive() ? dynamic_cast<MeshModifier*>(component) : nullptr;
            if (modifier) modifier->Modify(mesh_);
        }
    }
    return mesh_;
}

void Graphic::Paint(Painter& painter) { painter.Draw(GetMesh(), material_.get()); }

void Graphic::HitTest(PointerSearch& search) const {
    if (takesPointer_ && Host().Rectangle().Contains(search.local)) search.isHit = true;
}

void Clip::SetPadding(const Margins& pad) {
    pad_ = pad;
    Redraw();
}

Rect Clip::Area() const {
    const Rect whole = Host().Rectangle();
    // Padding wider than the rectangle leaves an empty area: 100 less 60 on both sides gives 0,
    // not -20.
    return {whole.x + pad_.left, whole.y + pad_.bottom, std::max(0.0f, whole.width - pad_.left - pad_.right),
            std::max(0.0f, whole.height - pad_.top - pad_.bottom)};
}

void Clip::Paint(Painter& painter) { painter.ClipBelow(Area(), softness_); }

void Clip::HitTest(PointerSearch& search) const {
    if (!Area().Contains(search.local)) search.isCut = true;
}

void Graphic::Describe() {
    Class<Graphic> c("Game.Graphic");
    c.bases<Component>();
    c.property("Color", &Graphic::GetColor, &Graphic::SetColor);
    c.property("TakesPointer", &Graphic::TakesPointer, &Graphic::SetTakesPointer);
    c.parts<&Graphic::color_, &Graphic::takesPointer_>();
}

void Pointer::Describe() { Class<Pointer>("Game.Pointer").bases<Graphic>(); }

void Clip::Describe() {
    Class<Clip> c("Game.Clip");
    c.bases<Component>();
    c.parts<&Clip::pad_, &Clip::softness_>();
}

}  // namespace pond
