/*
 * Draws batches of quads with OpenGL ES 3.0 into a framebuffer of its own, which Present() copies
 * to the window, so a frame can repaint just the areas that changed. Draw() asks Changes what
 * differs, uploads the vertices in Prepare() and lets DrawQuads() choose program, mask state and
 * texture for each batch. Unchanged quads at the back can be kept in a second framebuffer, the
 * backdrop. The methods share GL state such as the bound framebuffer and the current program, so
 * their order matters.
 */
#include "platform/render/gles/gles.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <fmt/format.h>

#include <climits>
#include <stdexcept>

#include "platform/render/changes.h"

namespace pond::gfx {
namespace {

constexpr int smallerSizes = 2;  // mipmap levels of the atlas besides its full size: a half and a quarter
constexpr int firstLayers = 3;   // enough for the first board. Each further layer makes all of them move,
constexpr int partsOfLayer = 8;  // in this many steps each

// Attribute locations 0 to 4 must match those in DescribeVertices(). `toScreen` turns positions
// around the centre of the screen into the range -1 to 1. A larger `grow` lowers the field value
// taken as a letter's outline and so thickens the letter: 0 gives 0.5, 51 gives 0.4 and 255 gives
// 0.
constexpr const char* vertexShader = R"(#version 300 es
uniform vec2 toScreen;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in uint layer;
layout(location = 4) in uvec2 kind;     // VertexKind, grow
out vec3 texCoord;
out vec2 worldPosition;
out vec4 tint;
flat out vec2 mode;                     // VertexKind, and the value of the distance field at a letter's outline
void main() {
    gl_Position = vec4(position * toScreen, 0.0, 1.0);
    texCoord = vec3(uv, float(layer));
    worldPosition = position;
    tint = color;
    mode = vec2(float(kind.x), 0.5 - 0.5 * float(kind.y) / 255.0);
}
)";

// Kind 1 keeps just the picture's alpha, so the tint supplies the color. Kinds 2 to 5 are letters,
// whose field is in the red, green, blue or alpha channel. For a letter drawn at one texel per
// screen pixel, `step` is 1.4142 * 0.7071 / 16 = 0.0625 and the edge is 0.05 wide: with an outline
// at 0.5, alpha goes from 0 to 1 between field values 0.475 and 0.525.
constexpr const char* fragmentShader = R"(#version 300 es
precision highp float;
precision highp sampler2DArray;
#ifndef PLANES
uniform sampler2DArray picture;
#endif
uniform float minAlpha;                 // above 0 for masks, which ignore transparent pixels
in vec3 texCoord;
in vec4 tint;
flat in vec2 mode;
out vec4 result;
void main() {
    bool letter = mode.x >= 2.0;
#ifdef PLANES
    vec4 color = FromPlanes(texCoord.xy);
#else
    vec4 color = texture(picture, texCoord, letter ? -4.0 : -0.4);
#endif
    if (letter) {
        // The change of the distance field from one screen pixel to the next: it goes from 0 to 1 in 16 of its own
        // pixels. An edge a little narrower than that keeps small letters crisp.
        vec2 size = vec2(textureSize(picture, 0).xy);
        float step = length(vec4(dFdx(texCoord.xy) * size, dFdy(texCoord.xy) * size)) * 0.7071 / 16.0;
        float field = dot(color, vec4(equal(vec4(mode.x), vec4(2.0, 3.0, 4.0, 5.0))));
        color = vec4(clamp(0.5 + (field - mode.y) / (0.8 * step), 0.0, 1.0));
    }
    if (mode.x == 1.0) color = vec4(color.a);
    result = color * tint;
#ifdef EFFECTS
    vec2 size = vec2(textureSize(picture, 0).xy);
#ifdef PLANES
    size.y /= rows;
#endif
    result = WithEffects(result, texCoord.xy * size);
#endif
    if (result.a < minAlpha) discard;
}
)";

// Converts a picture's planes from YCbCr to RGB: see planes.h.
constexpr const char* planes = R"(
#define PLANES
precision highp float;
precision highp sampler2DArray;
uniform sampler2DArray picture;
uniform float rows;                     // texture rows per row of the picture
vec4 FromPlanes(vec2 texCoord) {
    vec2 whole = vec2(textureSize(picture, 0).xy), size = vec2(whole.x, whole.y / rows);
    vec2 lumaAt = clamp(texCoord * size, vec2(0.5), size - 0.5);
    vec2 chromaAt = clamp(texCoord * size * 0.5, vec2(0.5), size * 0.5 - 0.5) + vec2(0.0, size.y);
    float alpha = rows < 2.0 ? 1.0 : texture(picture, vec3((lumaAt + vec2(0.0, 1.5 * size.y)) / whole, 0.0)).r;
    float luma = texture(picture, vec3(lumaAt / whole, 0.0)).r;
    float cb = texture(picture, vec3(chromaAt / whole, 0.0)).r - 0.50196;
    float cr = texture(picture, vec3((chromaAt + vec2(size.x * 0.5, 0.0)) / whole, 0.0)).r - 0.50196;
    vec3 color = luma + alpha * vec3(1.402 * cr, -0.344 * cb - 0.714 * cr, 1.772 * cb);
    return vec4(clamp(color, 0.0, alpha), alpha);
}
)";

// Effects of materials, in the order in which they are applied. Neutral values leave the picture as it is.
constexpr const char* effects = R"(
#define EFFECTS
precision highp float;
uniform float gray, highlight, from, to;  // limits of the hue
uniform float dissolved;
uniform vec4 overlay, adjust, edge;
precision highp sampler2DArray;
uniform sampler2DArray softMask[4];
uniform float masked[4];                  // 0: no mask, 1: visible inside of it, 2: outside
uniform vec3 maskX[4], maskY[4];
uniform vec4 maskArea[4];
uniform float maskLayer[4];
in vec2 worldPosition;
float Unmasked(int i, sampler2DArray mask) {
    if (masked[i] == 0.0) return 1.0;
    vec3 position = vec3(worldPosition, 1.0);
    vec2 maskCoord = vec2(dot(maskX[i], position), dot(maskY[i], position));
    bool isOver = maskCoord == clamp(maskCoord, 0.0, 1.0);
    float alpha = isOver ? texture(mask, vec3(maskArea[i].xy + maskCoord * maskArea[i].zw, maskLayer[i])).a : 0.0;
    return masked[i] == 1.0 ? alpha : 1.0 - alpha;
}
vec3 FromHue(float hue) { return clamp(abs(fract(hue + vec3(1.0, 0.6667, 0.3333)) * 6.0 - 3.0) - 1.0, 0.0, 1.0); }
float Hash(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float ValueNoise(vec2 p) {
    vec2 corner = floor(p), f = p - corner, part = f * f * (3.0 - 2.0 * f);
    return mix(mix(Hash(corner), Hash(corner + vec2(1, 0)), part.x),
               mix(Hash(corner + vec2(0, 1)), Hash(corner + vec2(1, 1)), part.x), part.y);
}
vec4 WithEffects(vec4 color, vec2 pixel) {
    vec3 c = color.rgb / max(color.a, 0.001);
    if (adjust != vec4(0.0)) {
        float largest = max(c.r, max(c.g, c.b)), spread = largest - min(c.r, min(c.g, c.b));
        float hue = spread == 0.0 ? 0.0
            : largest == c.r ? fract((c.g - c.b) / spread / 6.0)
            : largest == c.g ? (c.b - c.r) / spread / 6.0 + 0.3333
            : (c.r - c.g) / spread / 6.0 + 0.6667;
        if (hue >= from && hue <= to) {
            float saturation = clamp(spread / max(largest, 0.001) * (1.0 + adjust.y), 0.0, 1.0);
            c = largest * mix(vec3(1.0), FromHue(hue + adjust.x), saturation);
            c = adjust.z > 0.0 ? mix(c, vec3(1.0), adjust.z) : c * (1.0 + adjust.z);
        }
    }
    c = mix(c, vec3(dot(c, vec3(0.3, 0.59, 0.11))), gray) * highlight * overlay.rgb;
    if (dissolved > 0.0) {
        float flake = 0.65 * ValueNoise(pixel / 18.0) + 0.35 * ValueNoise(pixel / 6.0);
        float left = clamp(1.0 + (flake - dissolved * 1.15) / 0.15, 0.0, 1.0);  // 0: dissolved
        c = mix(edge.rgb, c, smoothstep(0.3, 1.0, left));
        color.a *= smoothstep(0.0, 0.3, left);
    }
    vec4 result = vec4(clamp(c, 0.0, 1.0) * color.a, color.a) * overlay.a;
    if (masked[0] == 0.0) return result;
    return result * Unmasked(0, softMask[0]) * Unmasked(1, softMask[1]) * Unmasked(2, softMask[2]) *
           Unmasked(3, softMask[3]);
}
)";

// The material stores a factor as an index into this table, so the order of its entries must match
// BlendFactor: 5 is GL_SRC_ALPHA. Numbers past the end get the last entry, so 12 gives
// GL_ONE_MINUS_SRC_ALPHA. `fallback` counts only if the property isn't set.
GLenum FactorFor(const Material& material, const char* property, BlendFactor fallback) {
    static constexpr GLenum factors[] = {GL_ZERO,
                                         GL_ONE,
                                         GL_DST_COLOR,
                                         GL_SRC_COLOR,
                                         GL_ONE_MINUS_DST_COLOR,
                                         GL_SRC_ALPHA,
                                         GL_ONE_MINUS_SRC_COLOR,
                                         GL_DST_ALPHA,
                                         GL_ONE_MINUS_DST_ALPHA,
                                         GL_SRC_ALPHA_SATURATE,
                                         GL_ONE_MINUS_SRC_ALPHA};
    const auto set = material.Get(property);
    const size_t factor = set ? static_cast<size_t>((*set)[0]) : static_cast<size_t>(fallback);
    return factors[std::min(factor, std::size(factors) - 1)];
}

// Inserts `more` after the first line, which holds the language's version.
GLuint Compile(GLenum kind, std::string_view source, std::string_view more = {}) {
    GLuint shader = glCreateShader(kind);
    // GLSL requires #version to come first, so definitions can only go in after that line. The
    // pieces are passed with lengths because a string_view needn't end in a zero.
    const size_t line = source.find('\n') + 1;
    const std::string_view parts[] = {source.substr(0, line), more, source.substr(line)};
    const char* texts[] = {parts[0].data(), more.empty() ? "" : more.data(), parts[2].data()};
    const GLint lengths[] = {static_cast<GLint>(parts[0].size()), static_cast<GLint>(more.size()),
                             static_cast<GLint>(parts[2].size())};
    glShaderSource(shader, 3, texts, lengths);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char text[1000] = "";
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        throw std::runtime_error(fmt::format("This device can't draw the game: {}", text));
    }
    return shader;
}

struct Program {
    GLuint name = glCreateProgram();
    GLint toScreen, minAlpha;

    // Throws if compiling or linking fails, with the driver's log in the message. Uniform
    // locations are known only after linking and may differ between programs, so each Program
    // looks up its own.
    explicit Program(std::string_view more = {}) {
        glAttachShader(name, Compile(GL_VERTEX_SHADER, vertexShader));
        glAttachShader(name, Compile(GL_FRAGMENT_SHADER, fragmentShader, more));
        glLinkProgram(name);
        GLint isLinked = 0;
        glGetProgramiv(name, GL_LINK_STATUS, &isLinked);
        if (!isLinked) {
            char text[1000] = "";
            glGetProgramInfoLog(name, sizeof text, nullptr, text);
            throw std::runtime_error(fmt::format("This device can't draw the game: {}", text));
        }
        toScreen = Find("toScreen");
        minAlpha = Find("minAlpha");
    }
    GLint Find(const char* uniform) const { return glGetUniformLocation(name, uniform); }
};

// A framebuffer to draw into.
struct Target {
    GLuint frame = 0, picture = 0, masks = 0;
    int width = 0, height = 0;

    // `shared` is the stencil buffer of another target of the same size: masks are only needed while drawing.
    void Make(GLuint shared = 0) {
        glGenFramebuffers(1, &frame);
        glGenRenderbuffers(1, &picture);
        masks = shared;
        if (!shared) glGenRenderbuffers(1, &masks);
    }
    // Also deletes the stencil buffer, so this is just for targets that made their own, not for
    // those given a `shared` one.
    void Delete() const {
        glDeleteFramebuffers(1, &frame);
        glDeleteRenderbuffers(1, &picture);
        glDeleteRenderbuffers(1, &masks);
    }
    // Returns whether the size has changed.
    bool SetSize(Vector2 pixels) {
        // Storage is made here and not in Make(), so a target can be drawn into only after its
        // first size. Fractions are cut off before comparing: 800.6 counts as 800. A real change
        // leaves this target's framebuffer bound and its contents undefined.
        if (static_cast<int>(pixels.x) == width && static_cast<int>(pixels.y) == height) return false;
        width = static_cast<int>(pixels.x);
        height = static_cast<int>(pixels.y);
        glBindRenderbuffer(GL_RENDERBUFFER, picture);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, picture);
        glBindRenderbuffer(GL_RENDERBUFFER, masks);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, masks);
        return true;
    }
    Pixels Read() const {
        Pixels pixels(width, height);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data.data());
        // OpenGL's first row is the bottom one, while the result starts at the top. With 5 rows, 0
        // and 4, then 1 and 3 are swapped, and row 2 stays.
        for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom)
            std::swap_ranges(&pixels.At(0, top), &pixels.At(0, top) + width, &pixels.At(0, bottom));
        return pixels;
    }
};

class GlesTexture final : public Texture {
  public:
    // `device` expires with the device, which deletes the names of its textures itself.
    GlesTexture(int width, int height, TextureUse use, std::weak_ptr<Changes> device)
        : Texture(width, height),
          use_(use),
          device_(std::move(device)),
          room_(use == TextureUse::Atlas ? firstLayers : 1),
          name_(Make(room_)) {}
    ~GlesTexture() override {
        if (device_.expired()) return;
        glDeleteTextures(1, &name_);
        glDeleteTextures(1, &next_);  // ignores 0
    }
    GLuint Name() const { return name_; }
    // Returns the texture's rows per row of the picture if it is stored in planes, or 0 if it is stored in pixels.
    float PlaneRows() const {
        // Full-size luma comes first, then half as many rows with cb on the left and cr on the
        // right, then full-size alpha for ClearPlanes. A picture of 100 rows thus takes 150 or 250
        // texture rows. FromPlanes() relies on this layout.
        return use_ == TextureUse::OpaquePlanes ? 1.5f : use_ == TextureUse::ClearPlanes ? 2.5f : 0;
    }
    bool HasRoomFor(int layers) const override { return layers <= room_; }
    // The old texture is drawn until all layers have moved.
    bool MakeRoom() override {
        // Each call copies one strip, so the caller has to repeat it until it returns true. Going
        // from 3 layers to 4 takes 3 * 8 = 24 calls, the last of which also switches textures.
        // Only then is there room for the new layer.
        if (HasRoomFor(Layers() + 1)) return true;
        if (!next_) next_ = Make(room_ + 1);
        CopyPart();
        if (copiedParts_ < Layers() * partsOfLayer) return false;
        SwitchToNext(room_ + 1);
        return true;
    }
    size_t Bytes() const override {
        size_t pixels = 0;
        for (int level = 0; level < Levels(); ++level) pixels += size_t{1} * (Width() >> level) * (Height() >> level);
        return 4 * pixels * room_;
    }

  private:
    int Levels() const { return use_ == TextureUse::Atlas ? 1 + smallerSizes : 1; }
    int Unit() const { return PlaneRows() > 0 ? 4 : 1; }  // texture pixels per uploaded pixel

    GLuint Make(int layers) const {
        GLuint name = 0;
        glGenTextures(1, &name);
        glBindTexture(GL_TEXTURE_2D_ARRAY, name);
        const GLenum format = Unit() == 4 ? GL_R8 : GL_RGBA8;
        // This storage can't change its size later, which is why more or fewer layers need a
        // second texture and a copy. Planes use one-byte texels, four for the width of each
        // uploaded pixel.
        glTexStorage3D(GL_TEXTURE_2D_ARRAY, Levels(), format, Unit() * Width(), Height(), layers);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, Levels() > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D_ARRAY, side, use_ == TextureUse::Tile ? GL_REPEAT : GL_CLAMP_TO_EDGE);
        return name;
    }

    void DoUpload(int layer, int x, int y, const PixelRows& pixels) override {
        if (const auto changes = device_.lock())
            changes->TextureWritten(*this, layer, x, y, pixels.width, pixels.height);
        Write(name_, layer, x, y, pixels);
        // With 10 parts copied, layers 0 and 1 have been started (8 < 10) and layer 2 has not
        // (16). Strips still to come are read from `name_`, which has this write as well. Without
        // a move, `copiedParts_` is 0 and no layer matches.
        if (layer * partsOfLayer < copiedParts_)
            Write(next_, layer, x, y, pixels);  // this part has already been copied
    }

    void Write(GLuint name, int layer, int x, int y, const PixelRows& pixels) const {
        glBindTexture(GL_TEXTURE_2D_ARRAY, name);
        PixelRows now = pixels;
        Pixels smaller;
        for (int level = 0; level < Levels(); ++level) {
            // `now` only refers to pixels, so `smaller` must keep the halved ones alive until they
            // are uploaded. The position shrinks with them: x = 64 becomes 32 and then 16.
            // Positions divisible by 4 stay exact in both smaller levels.
            if (level > 0) now = smaller = Halved(now);
            glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, Unit() * x >> level, y >> level, layer, Unit() * now.width,
                            now.height, 1, Unit() == 4 ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, now.data);
        }
    }

    // Keeps the first `layers` layers and drops the rest. A move begun by MakeRoom() is abandoned,
    // because its replacement has the wrong number of layers. Here all parts are copied at once: 2
    // layers take 16 strips.
    void Shrink(int layers) override {
        glDeleteTextures(1, &next_);
        next_ = 0;
        copiedParts_ = 0;
        next_ = Make(layers);
        while (copiedParts_ < layers * partsOfLayer) CopyPart();
        SwitchToNext(layers);
    }

    // Copies a strip of a layer, in all mipmap levels.
    void CopyPart() {
        // Part 10 is strip 2 of layer 1. With a height of 2048, a strip has 256 rows in the full
        // size, 128 in the half and 64 in the quarter. The copy reads through a framebuffer,
        // because ES 3.0 has no direct copy between textures.
        const int layer = copiedParts_ / partsOfLayer, strip = copiedParts_ % partsOfLayer;
        GLuint frame = 0;
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
        glBindTexture(GL_TEXTURE_2D_ARRAY, next_);
        for (int level = 0; level < Levels(); ++level) {
            const int rows = (Height() >> level) / partsOfLayer, y = strip * rows;
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, name_, level, layer);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, y, layer, 0, y, Width() >> level, rows);
        }
        glDeleteFramebuffers(1, &frame);
        ++copiedParts_;
    }

    // DrawQuads() asks the texture for its Name() each time, so batches stay valid when the names
    // are swapped.
    void SwitchToNext(int room) {
        glDeleteTextures(1, &name_);
        name_ = std::exchange(next_, 0);
        room_ = room;
        copiedParts_ = 0;
    }

    // The constructor fills these in the order of declaration, and Make() already reads `use_`, so
    // `use_` and `room_` must stay ahead of `name_`.
    TextureUse use_;
    std::weak_ptr<Changes> device_;
    int room_;  // number of layers that fit
    GLuint name_;
    GLuint next_ = 0;  // larger or smaller replacement, into which `copiedParts_` parts were copied
    int copiedParts_ = 0;
};

class Gles final : public Device {
  public:
    explicit Gles(SDL_Window* window) : window_(window), context_(SDL_GL_CreateContext(window)) {
        if (!context_) throw std::runtime_error(fmt::format("This device has no OpenGL ES 3.0: {}", SDL_GetError()));
        SDL_GL_SetSwapInterval(1);
        // Compiles the plain program at once, so a device that can't do it fails here and not in
        // the middle of a frame. SDL has already made the new context current.
        UseProgram(nullptr, 0);
        glGenVertexArrays(1, &layout_);
        glGenBuffers(1, &vertices_);
        glGenBuffers(1, &indices_);
        screen_.Make();
        DescribeVertices();
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
    ~Gles() override {
        // Must come first: textures that outlive the device see that `changes_` has expired and
        // make no GL calls without a context.
        changes_.reset();
        SDL_GL_DeleteContext(context_);
    }

    std::shared_ptr<Texture> MakeTexture(int width, int height, TextureUse use) override {
        return std::make_shared<GlesTexture>(width, height, use, changes_);
    }

    void Draw(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels, float scale) override {
        const std::vector<Area>& changed = changes_->Next(vertices, batches);
        const bool isResized = screen_.SetSize(pixels);
        if (changed.empty() && !isResized) return;

        const int steady = isResized ? 0 : changes_->UnchangedQuads();
        if (steady < backdropQuads_) backdropQuads_ = 0;  // the backdrop is out of date
        Prepare(screen_, vertices, scale);
        float size = 0;
        for (const Area& area : changed) size += area.Size() * scale * scale;
        if (isResized || size > pixels.x * pixels.y / 2) {
            // The backdrop is filled only when two full draws in a row have the same number of
            // unchanged quads. With 40 each time, the first draws everything, the second puts
            // quads 0 to 39 into the backdrop, and the third just copies it and draws from quad
            // 40. If the number falls to 30, the check above drops the backdrop.
            const bool lasts = steady == std::exchange(lastUnchanged_, steady);  // if not, a backdrop isn't worthwhile
            if (lasts && steady != backdropQuads_) DrawBackdrop(batches, steady);
            return DrawQuads(batches, backdropQuads_);
        }
        glEnable(GL_SCISSOR_TEST);
        for (const Area& area : changed) {
            SetScissor(area, scale);
            DrawQuads(batches, backdropQuads_);
        }
        // The scissor limits clears and blits as well, so leaving it on would cut off Present()
        // and the next full draw.
        glDisable(GL_SCISSOR_TEST);
    }

    Pixels Read() override { return screen_.Read(); }

    Pixels DrawOffscreen(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels,
                         float scale) override {
        // Goes around `changes_` and `screen_`, so the next Draw() still compares with the last
        // frame. It overwrites the vertex buffer and `toScreen_`, but Prepare() sets both again
        // before the next drawing.
        Target aside;
        aside.Make();
        aside.SetSize(pixels);
        Prepare(aside, vertices, scale);
        DrawQuads(batches);
        Pixels picture = aside.Read();
        aside.Delete();
        return picture;
    }

    void Present() override {
        int width, height;
        SDL_GL_GetDrawableSize(window_, &width, &height);
        // The whole picture is copied, even if Draw() changed little or nothing, because the
        // contents of the window's own buffer are undefined after a swap. The copy is stretched if
        // the window's size in pixels differs from that of `screen_`.
        glBindFramebuffer(GL_READ_FRAMEBUFFER, screen_.frame);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
        glBlitFramebuffer(0, 0, screen_.width, screen_.height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        SDL_GL_SwapWindow(window_);
    }

  private:
    void Prepare(const Target& target, std::span<const Vertex> vertices, float scale) {
        glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
        glViewport(0, 0, target.width, target.height);
        glClearColor(0, 0, 0, 1);
        // Position 0, 0 is the centre. With a width of 1000 and a scale of 2, the factor is 0.004,
        // so x = 250 lands on 1, the right edge.
        toScreen_ = {2 * scale / static_cast<float>(target.width), 2 * scale / static_cast<float>(target.height)};
        // The index buffer's binding is part of `layout_`, so this has to be bound before
        // EnsureIndices() fills that buffer.
        glBindVertexArray(layout_);
        glBindBuffer(GL_ARRAY_BUFFER, vertices_);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
        EnsureIndices(static_cast<int>(vertices.size() / 4));
        glEnable(GL_STENCIL_TEST);
    }

    // Draws the unchanged quads at the back into the backdrop.
    void DrawBackdrop(std::span<const Batch> batches, int quads) {
        // The stencil buffer can be shared because DrawQuads() clears it before each use.
        // `toScreen_` from Prepare() fits too, as both targets are equally large.
        if (!backdrop_.frame) backdrop_.Make(screen_.masks);
        backdrop_.SetSize({static_cast<float>(screen_.width), static_cast<float>(screen_.height)});
        glBindFramebuffer(GL_FRAMEBUFFER, backdrop_.frame);
        DrawQuads(batches, 0, quads);
        glBindFramebuffer(GL_FRAMEBUFFER, screen_.frame);
        backdropQuads_ = quads;
    }

    // Draws the quads before `to`. Those before `from` are copied from the backdrop.
    void DrawQuads(std::span<const Batch> batches, int from = 0, int to = INT_MAX) {
        // Matches the start of the loop, where look and plane rows count as 0, so a first batch
        // without a material needs no further call. It also passes on the current `toScreen_`.
        UseProgram(nullptr, 0);
        if (from > 0) {
            glBindFramebuffer(GL_READ_FRAMEBUFFER, backdrop_.frame);
            glBlitFramebuffer(0, 0, screen_.width, screen_.height, 0, 0, screen_.width, screen_.height,
                              GL_COLOR_BUFFER_BIT, GL_NEAREST);
        }
        glColorMask(true, true, true, true);  // the last batch may have been a mask
        glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | (from > 0 ? 0 : GL_COLOR_BUFFER_BIT));
        const Batch* before = nullptr;
        float planeRows = 0;
        for (const Batch& batch : batches) {
            // A batch with quads 10 to 29 and `from` = 15 is cut to first = 15 and quads = 15,
            // starting at byte 15 * 6 * 4 = 360 of the indices. A batch outside of the range gives
            // 0 or less.
            const int first = std::max(batch.firstQuad, from);
            const int quads = std::min(batch.firstQuad + batch.quads, to) - first;
            if (quads <= 0) continue;
            const auto& texture = static_cast<const GlesTexture&>(*batch.texture);
            const float rows = texture.PlaneRows();
            const bool looksNew = batch.look != (before ? before->look : 0) || rows != planeRows;
            if (looksNew) UseProgram(batch.material, planeRows = rows);
            // Needed after each change of program too, since `minAlpha` belongs to the program.
            if (!before || looksNew || before->masks != batch.masks || before->mask != batch.mask) UseMasks(batch);
            before = &batch;
            glBindTexture(GL_TEXTURE_2D_ARRAY, texture.Name());
            glDrawElements(GL_TRIANGLES, quads * 6, GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(static_cast<intptr_t>(first) * 6 * 4));
        }
    }

    // Selects the shader program and sets its values. Without a material, no effects are applied.
    void UseProgram(const Material* material, float planeRows) {
        // A program keeps its uniforms while another is in use, but `toScreen_` may have changed
        // since, so it is set each time.
        std::optional<Program>& program = programs_[material != nullptr][planeRows > 0];
        if (!program) program.emplace(std::string(planeRows > 0 ? planes : "") + (material ? effects : ""));
        used_ = &*program;
        glUseProgram(used_->name);
        glUniform2f(used_->toScreen, toScreen_.x, toScreen_.y);
        if (planeRows > 0) glUniform1f(used_->Find("rows"), planeRows);
        if (material)
            UseMaterial(*material);
        else
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
    void UseMaterial(const Material& material) {
        // Passes the property if its keyword is on and the property is set, else the neutral
        // value. Neutral values have to be passed too, or those of the previous material would
        // stay in the program.
        const auto set = [&](const char* uniform, int size, bool isOn, const char* property,
                             Material::Numbers neutral) {
            const Material::Numbers value = isOn ? material.Get(property).value_or(neutral) : neutral;
            const GLint location = used_->Find(uniform);
            if (size == 1) glUniform1fv(location, 1, value.data());
            if (size == 4) glUniform4fv(location, 1, value.data());
        };
        const bool turnsSome = material.HasKeyword("EFFECT_HSXA");
        const bool turns = turnsSome || material.HasKeyword("EFFECT_HSXA__NO_RANGE") ||
                           material.HasKeyword("EFFECT_HSXA__NO_HUE__NO_SAT__NO_RANGE");
        set("overlay", 4, material.HasKeyword("EFFECT_COLOROVERLAY"), "_OverlayColor", {1, 1, 1, 1});
        set("highlight", 1, material.HasKeyword("EFFECT_HIGHLIGHT"), "_Highlight", {1});
        set("adjust", 4, turns, "_HSXAAdjust", {});
        set("dissolved", 1, material.HasKeyword("EFFECT_DISSOLVE"), "_Dissolve", {});
        set("edge", 4, true, "_EdgeColor", {1, 1, 1, 1});
        set("from", 1, turnsSome, "_HSXRangeMin", {0});
        set("to", 1, turnsSome, "_HSXRangeMax", {1});
        glUniform1f(used_->Find("gray"), material.HasKeyword("EFFECT_GRAYSCALE") ? 1.0f : 0.0f);
        UseSoftMasks(material.SoftMasks());
        glBlendFunc(FactorFor(material, "_SrcFactor", BlendFactor::One),
                    FactorFor(material, "_DstFactor", BlendFactor::OneMinusSrcAlpha));
    }

    void UseSoftMasks(std::span<const SoftMask> masks) {
        // Texture units. They are set even without masks, so that no mask shares the picture's unit.
        constexpr GLint units[] = {1, 2, 3, 4};
        glUniform1iv(used_->Find("softMask"), 4, units);
        std::array<float, 4> modes{}, layers{};
        std::array<std::array<float, 3>, 4> x{}, y{};
        std::array<std::array<float, 4>, 4> areas{};
        // There is room for four masks, which fill the slots from 0 without gaps. The shader
        // relies on that: if masked[0] is 0, it skips the rest.
        for (size_t i = 0; i < masks.size(); ++i) {
            const auto& [texture, layer, area, toPicture, isInverse] = masks[i];
            modes[i] = isInverse ? 2 : 1;
            layers[i] = layer;
            // Each row of the matrix becomes a vector for a dot product with (x, y, 1). With a =
            // 0.01, c = 0 and tx = 0.5, x = 0 is the middle of the mask and x = 50 its edge at 1.
            x[i] = {toPicture.a, toPicture.c, toPicture.tx};
            y[i] = {toPicture.b, toPicture.d, toPicture.ty};
            areas[i] = {area.x, area.y, area.width, area.height};
            glActiveTexture(GL_TEXTURE1 + static_cast<GLenum>(i));
            glBindTexture(GL_TEXTURE_2D_ARRAY, static_cast<const GlesTexture*>(texture)->Name());
        }
        glUniform1fv(used_->Find("masked"), 4, modes.data());
        if (masks.empty()) return;
        // DrawQuads() binds pictures without choosing a unit, so unit 0 has to be active again.
        glActiveTexture(GL_TEXTURE0);
        glUniform1fv(used_->Find("maskLayer"), 4, layers.data());
        glUniform3fv(used_->Find("maskX"), 4, x[0].data());
        glUniform3fv(used_->Find("maskY"), 4, y[0].data());
        glUniform4fv(used_->Find("maskArea"), 4, areas[0].data());
    }

    // Restricts drawing to `area`, with a pixel to spare on each side.
    void SetScissor(const Area& area, float scale) const {
        // Coordinates count from the centre. With a width of 1000 and a scale of 2, an area from
        // -100 to 100 covers pixels 300 to 700; the scissor starts at 299 and ends before 702.
        // Right and top get 2 because the conversion rounds down.
        const auto pixel = [scale](float coordinate, int length) {
            const float middle = static_cast<float>(length) / 2;
            return static_cast<int>(middle + std::clamp(coordinate * scale, -middle, middle));
        };
        const int left = pixel(area.left, screen_.width) - 1, bottom = pixel(area.bottom, screen_.height) - 1;
        const int right = pixel(area.right, screen_.width) + 2, top = pixel(area.top, screen_.height) + 2;
        glScissor(left, bottom, right - left, top - bottom);
    }

    // Masks are counted in the stencil buffer, and a batch normally passes where the count equals
    // its `masks`. A mask with masks = 0 and mask = 1 raises 0 to 1 where its alpha is at least
    // 0.5, without touching the colors. Quads with masks = 1 then appear only there, and a nested
    // mask raises 1 to 2. Drawing the first mask again with masks = 1 and mask = -1 lowers 1 to 0.
    void UseMasks(const Batch& batch) {
        const bool isSeen = batch.mask == 0;
        const auto compared = batch.material ? batch.material->Get("_StencilComp") : std::nullopt;
        glColorMask(isSeen, isSeen, isSeen, isSeen);
        glStencilFunc(compared && (*compared)[0] == Material::Always ? GL_ALWAYS : GL_EQUAL, batch.masks, 255);
        glStencilOp(GL_KEEP, GL_KEEP, isSeen ? GL_KEEP : batch.mask > 0 ? GL_INCR : GL_DECR);
        glUniform1f(used_->minAlpha, isSeen ? 0.0f : 0.5f);
    }

    void DescribeVertices() {
        glBindVertexArray(layout_);
        glBindBuffer(GL_ARRAY_BUFFER, vertices_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
        auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
        for (GLuint i = 0; i < 5; ++i) glEnableVertexAttribArray(i);
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
        glVertexAttribIPointer(3, 1, GL_UNSIGNED_SHORT, sizeof(Vertex), at(offsetof(Vertex, layer)));
        glVertexAttribIPointer(4, 2, GL_UNSIGNED_BYTE, sizeof(Vertex), at(offsetof(Vertex, kind)));
    }

    // All quads use the same indices: 0 1 2, 0 2 3, 4 5 6, ...
    void EnsureIndices(int quads) {
        if (quads <= indexedQuads_) return;
        // At least doubling makes new uploads rare. With 1024 quads indexed, a need for 1500 leads
        // to 2048, or 12288 indices.
        indexedQuads_ = std::max({quads, 2 * indexedQuads_, 1024});
        std::vector<uint32_t> indices;
        indices.reserve(static_cast<size_t>(indexedQuads_) * 6);
        for (uint32_t first = 0; first < static_cast<uint32_t>(indexedQuads_) * 4; first += 4)
            for (uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(),
                     GL_STATIC_DRAW);
    }

    SDL_Window* window_;
    SDL_GLContext context_;
    std::shared_ptr<Changes> changes_ = std::make_shared<Changes>();
    std::optional<Program> programs_[2][2];  // [with effects][for planes], compiled when first needed
    const Program* used_ = nullptr;
    Target screen_, backdrop_;
    int backdropQuads_ = 0;  // number of quads in the backdrop
    int lastUnchanged_ = 0;  // unchanged quads at the back when the whole screen was last drawn
    Vector2 toScreen_;
    GLuint layout_ = 0, vertices_ = 0, indices_ = 0;
    int indexedQuads_ = 0;
};

}  // namespace

// SDL applies attributes to what is created later, so call this before making the window and its
// context.
void ChooseGles() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
}

std::string GraphicsChip() {
    const GLubyte* name = glGetString(GL_RENDERER);
    return name ? reinterpret_cast<const char*>(name) : "unknown";
}

// Throws std::runtime_error if there is no context or the plain program can't be built. The device
// doesn't own the window, which must exist for as long as frames are presented.
std::unique_ptr<Device> MakeGles(SDL_Window* window) { return std::make_unique<Gles>(window); }

}  // namespace pond::gfx
