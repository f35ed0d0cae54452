#include "platform/render/gles/gles.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include "platform/base/log.h"
#include "platform/render/changes.h"

namespace gfx {
namespace {

constexpr int smallerSizes = 2;  // of a page, beside the full one: a half and a quarter
constexpr int firstPages = 6;    // there is room for so many,
constexpr int morePages = 2;     // and then for so many more: all of them move when it isn't enough

constexpr const char* vertexShader = R"(#version 300 es
uniform vec2 toScreen;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in uvec4 kind;     // layer, letter, gray, grow
out vec3 at;
out vec4 tint;
flat out vec3 how;
void main() {
    gl_Position = vec4(place * toScreen, 0.0, 1.0);
    at = vec3(uv, float(kind.x));
    tint = color;
    how = vec3(float(kind.y), float(kind.z) / 255.0, 0.5 - 0.5 * float(kind.w) / 255.0);
}
)";

constexpr const char* fragmentShader = R"(#version 300 es
precision highp float;
precision highp sampler2DArray;
uniform sampler2DArray picture;
uniform float least;                    // of alpha: a mask lies only where its picture is
in vec3 at;
in vec4 tint;
flat in vec3 how;
out vec4 result;
void main() {
    bool letter = how.x > 0.5;
    vec4 color = texture(picture, at, letter ? -4.0 : -0.4);
    if (letter) {
        // The step from one pixel of the screen to the next, in what the field tells: 16 pixels from 0 to 1. An edge a
        // little narrower than that keeps small letters crisp.
        vec2 size = vec2(textureSize(picture, 0).xy);
        float step = length(vec4(dFdx(at.xy) * size, dFdy(at.xy) * size)) * 0.7071 / 16.0;
        result = tint * clamp(0.5 + (color.a - how.z) / (0.8 * step), 0.0, 1.0);
    } else {
        float light = dot(color.rgb, vec3(0.3, 0.59, 0.11));
        result = vec4(mix(color.rgb, vec3(light), how.y), color.a) * tint;
    }
    if (result.a < least) discard;
}
)";

GLuint Compile(GLenum kind, const char* source) {
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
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

class GlesTexture final : public Texture {
  public:
    // Without the device's changes, the names on it are gone already.
    GlesTexture(int width, int height, TextureUse use, std::weak_ptr<Changes> device)
        : Texture(width, height),
          use_(use),
          device_(std::move(device)),
          room_(use == TextureUse::Pages ? firstPages : 1),
          name_(Make(room_)) {}
    ~GlesTexture() override {
        if (!device_.expired()) glDeleteTextures(1, &name_);
    }
    GLuint Name() const { return name_; }

  private:
    int Levels() const { return use_ == TextureUse::Pages ? 1 + smallerSizes : 1; }

    GLuint Make(int layers) const {
        GLuint name = 0;
        glGenTextures(1, &name);
        glBindTexture(GL_TEXTURE_2D_ARRAY, name);
        glTexStorage3D(GL_TEXTURE_2D_ARRAY, Levels(), GL_RGBA8, Width(), Height(), layers);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, Levels() > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D_ARRAY, side, use_ == TextureUse::Tile ? GL_REPEAT : GL_CLAMP_TO_EDGE);
        return name;
    }

    void DoUpload(int layer, int x, int y, const Pixels& pixels) override {
        if (const auto changes = device_.lock())
            changes->TextureWritten(*this, layer, x, y, pixels.width, pixels.height);
        glBindTexture(GL_TEXTURE_2D_ARRAY, name_);
        Pixels smaller;
        for (int level = 0; level < Levels(); ++level) {
            if (level > 0) smaller = Halved(level == 1 ? pixels : smaller);
            const Pixels& now = level == 0 ? pixels : smaller;
            glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, x >> level, y >> level, layer, now.width, now.height, 1,
                            GL_RGBA, GL_UNSIGNED_BYTE, now.data.data());
        }
    }

    void Grow(int layers) override {
        if (layers <= room_) return;
        room_ += morePages;
        GLuint grown = Make(room_), frame = 0;
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
        for (int level = 0; level < Levels(); ++level) {
            for (int layer = 0; layer < Layers(); ++layer) {
                glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, name_, level, layer);
                glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, Width() >> level, Height() >> level);
            }
        }
        glDeleteFramebuffers(1, &frame);
        glDeleteTextures(1, &name_);
        name_ = grown;
    }

    TextureUse use_;
    std::weak_ptr<Changes> device_;
    int room_;  // for layers
    GLuint name_;
};

class Gles final : public Device {
  public:
    explicit Gles(SDL_Window* window) : window_(window), context_(SDL_GL_CreateContext(window)) {
        if (!context_) throw std::runtime_error(fmt::format("This device has no OpenGL ES 3.0: {}", SDL_GetError()));
        SDL_GL_SetSwapInterval(1);
        program_ = glCreateProgram();
        glAttachShader(program_, Compile(GL_VERTEX_SHADER, vertexShader));
        glAttachShader(program_, Compile(GL_FRAGMENT_SHADER, fragmentShader));
        glLinkProgram(program_);
        toScreen_ = glGetUniformLocation(program_, "toScreen");
        least_ = glGetUniformLocation(program_, "least");
        glGenVertexArrays(1, &layout_);
        glGenBuffers(1, &vertices_);
        glGenBuffers(1, &indices_);
        glGenFramebuffers(1, &frame_);
        glGenRenderbuffers(1, &picture_);
        glGenRenderbuffers(1, &masks_);
        DescribeVertices();
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
    ~Gles() override {
        changes_.reset();
        SDL_GL_DeleteContext(context_);
    }

    std::shared_ptr<Texture> MakeTexture(int width, int height, TextureUse use) override {
        return std::make_shared<GlesTexture>(width, height, use, changes_);
    }

    void Draw(std::span<const Vertex> vertices, std::span<const Batch> batches, Vector2 pixels, float scale) override {
        const std::vector<Area>& changed = changes_->Next(vertices, batches);
        const bool isResized = SetSize(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
        if (changed.empty() && !isResized) return;

        glBindFramebuffer(GL_FRAMEBUFFER, frame_);
        glViewport(0, 0, width_, height_);
        glClearColor(0, 0, 0, 1);
        glUseProgram(program_);
        glUniform2f(toScreen_, 2 * scale / pixels.x, 2 * scale / pixels.y);
        glBindVertexArray(layout_);
        glBindBuffer(GL_ARRAY_BUFFER, vertices_);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
        NeedQuads(static_cast<int>(vertices.size() / 4));
        glEnable(GL_STENCIL_TEST);
        float size = 0;
        for (const Area& area : changed) size += area.Size() * scale * scale;
        if (isResized || size > pixels.x * pixels.y / 2) return DrawAll(batches);
        glEnable(GL_SCISSOR_TEST);
        for (const Area& area : changed) {
            KeepWithin(area, scale);
            DrawAll(batches);
        }
        glDisable(GL_SCISSOR_TEST);
    }

    Pixels Read() override {
        Pixels upsideDown(width_, height_), pixels(width_, height_);
        glBindFramebuffer(GL_FRAMEBUFFER, frame_);
        glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data.data());
        for (int y = 0; y < height_; ++y)
            std::memcpy(&pixels.At(0, y), &upsideDown.At(0, height_ - 1 - y), static_cast<size_t>(width_) * 4);
        return pixels;
    }

    void Present() override {
        int width, height;
        SDL_GL_GetDrawableSize(window_, &width, &height);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
        glBlitFramebuffer(0, 0, width_, height_, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        SDL_GL_SwapWindow(window_);
    }

  private:
    void DrawAll(std::span<const Batch> batches) {
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        const Batch* before = nullptr;
        for (const Batch& batch : batches) {
            if (!before || before->masks != batch.masks || before->mask != batch.mask) UseMasks(batch);
            before = &batch;
            glBindTexture(GL_TEXTURE_2D_ARRAY, static_cast<const GlesTexture*>(batch.texture)->Name());
            glDrawElements(GL_TRIANGLES, batch.quads * 6, GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(static_cast<intptr_t>(batch.firstQuad) * 6 * 4));
        }
    }

    // With a pixel to spare on each side.
    void KeepWithin(const Area& area, float scale) const {
        const auto pixel = [scale](float place, int length) {
            const float middle = static_cast<float>(length) / 2;
            return static_cast<int>(middle + std::clamp(place * scale, -middle, middle));
        };
        const int left = pixel(area.left, width_) - 1, bottom = pixel(area.bottom, height_) - 1;
        const int right = pixel(area.right, width_) + 2, top = pixel(area.top, height_) + 2;
        glScissor(left, bottom, right - left, top - bottom);
    }

    void UseMasks(const Batch& batch) {
        const bool isSeen = batch.mask == 0;
        glColorMask(isSeen, isSeen, isSeen, isSeen);
        glStencilFunc(GL_EQUAL, batch.masks, 255);
        glStencilOp(GL_KEEP, GL_KEEP, isSeen ? GL_KEEP : batch.mask > 0 ? GL_INCR : GL_DECR);
        glUniform1f(least_, isSeen ? 0.0f : 0.5f);
    }

    void DescribeVertices() {
        glBindVertexArray(layout_);
        glBindBuffer(GL_ARRAY_BUFFER, vertices_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
        auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
        for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
        glVertexAttribIPointer(3, 4, GL_UNSIGNED_BYTE, sizeof(Vertex), at(offsetof(Vertex, layer)));
    }

    // All quads are drawn with the same indices: 0 1 2, 0 2 3, 4 5 6, ...
    void NeedQuads(int quads) {
        if (quads <= indexedQuads_) return;
        indexedQuads_ = std::max({quads, 2 * indexedQuads_, 1024});
        std::vector<uint32_t> indices;
        indices.reserve(static_cast<size_t>(indexedQuads_) * 6);
        for (uint32_t first = 0; first < static_cast<uint32_t>(indexedQuads_) * 4; first += 4)
            for (uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(),
                     GL_STATIC_DRAW);
    }

    // Whether it is another size than before.
    bool SetSize(int width, int height) {
        if (width == width_ && height == height_) return false;
        width_ = width;
        height_ = height;
        glBindRenderbuffer(GL_RENDERBUFFER, picture_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
        glBindFramebuffer(GL_FRAMEBUFFER, frame_);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, picture_);
        glBindRenderbuffer(GL_RENDERBUFFER, masks_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, masks_);
        return true;
    }

    SDL_Window* window_;
    SDL_GLContext context_;
    std::shared_ptr<Changes> changes_ = std::make_shared<Changes>();
    GLint toScreen_ = -1, least_ = -1;
    GLuint program_ = 0, layout_ = 0, vertices_ = 0, indices_ = 0, frame_ = 0, picture_ = 0, masks_ = 0;
    int indexedQuads_ = 0;
    int width_ = 0, height_ = 0;
};

}  // namespace

void ChooseGles() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
}

std::unique_ptr<Device> MakeGles(SDL_Window* window) { return std::make_unique<Gles>(window); }

}  // namespace gfx
