type Pixels = Uint8Array | Uint8ClampedArray

export interface RedEyeArea {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

interface Centre {
  x: number
  y: number
  set: boolean
}

const f32 = Math.fround
/** A sixth of the hue circle. */
const HUE_SEXTANT = 43
/** How far a hue may lie from red, and how much stronger red must be than the other two. */
const RED_HUES = 22
const RED_EXCESS = 40

/** The hue of a colour that is no grey, on a circle of 256. */
export function gdipHue(r: number, g: number, b: number): number {
  const max = Math.max(r, g, b)
  const range = max - Math.min(r, g, b)
  const part = (x: number) => Math.floor((x * HUE_SEXTANT) / range)
  if (r === max && g >= b) return part(g - b)
  if (b === max && b !== r) return r >= g ? 170 + part(r - g) : 127 + part(b - g)
  if (g === max) return b >= r ? 86 + part(b - r) : 43 + part(g - r)
  const t = part(b - g)
  const q = (256 - t - (t >= 40 ? 1 : 0)) & 255
  return q - Math.floor((q + 42) / 86)
}

/** The middle of what is dark in a block that is not all white. */
export function redEyeDarknessCentre(
  lumas: Uint8Array,
  w: number,
  h: number
): { readonly cx: number; readonly cy: number } {
  let [sum, sumX, sumY] = [0, 0, 0]
  for (let y = 0; y < h; y++) {
    for (let x = 0; x < w; x++) {
      const weight = 255 - lumas[y * w + x]!
      sum = f32(sum + weight)
      sumX = f32(sumX + f32(weight * x))
      sumY = f32(sumY + f32(weight * y))
    }
  }
  return { cx: f32(f32(sumX / sum) + 0.5), cy: f32(f32(sumY / sum) + 0.5) }
}

/** Takes the red out of pupils, each of which lies in one of the areas. */
export function applyRedEyeCorrection(
  src: Pixels,
  width: number,
  height: number,
  areas: readonly RedEyeArea[]
): Uint8ClampedArray<ArrayBuffer> {
  const out = new Uint8ClampedArray(src)
  const centre: Centre = { x: 0, y: 0, set: false }
  for (const area of areas) {
    const left = within(area.left, width)
    const top = within(area.top, height)
    const [w, h] = [within(area.right, width) - left, within(area.bottom, height) - top]
    if (w > 0 && h > 0) correctRedEyeArea(out, width, left, top, w, h, centre)
  }
  return out
}

function within(value: number, size: number): number {
  return Math.min(size, Math.max(0, value))
}

/** A pupil is round and dark, so only the ellipse around the darkest place is looked at. */
function correctRedEyeArea(
  out: Uint8ClampedArray,
  width: number,
  left: number,
  top: number,
  w: number,
  h: number,
  centre: Centre
): void {
  const at = (x: number, y: number) => ((top + y) * width + left + x) * 4
  const lumas = new Uint8Array(w * h)
  for (let i = 0; i < lumas.length; i++) {
    const pixel = at(i % w, Math.floor(i / w))
    lumas[i] = 0.299 * out[pixel]! + 0.587 * out[pixel + 1]! + 0.114 * out[pixel + 2]!
  }
  if (lumas.some((luma) => luma < 255)) {
    const { cx, cy } = redEyeDarknessCentre(lumas, w, h)
    Object.assign(centre, { x: left + cx, y: top + cy, set: true })
  }
  if (!centre.set) return
  for (let y = 0; y < h; y++) {
    for (let x = 0; x < w; x++) {
      const dx = (left + x + 0.5 - centre.x) / (w / 2)
      const dy = (top + y + 0.5 - centre.y) / (h / 2)
      const pixel = at(x, y)
      if (dx * dx + dy * dy <= 1 && isRed(out[pixel]!, out[pixel + 1]!, out[pixel + 2]!)) {
        out[pixel] = (out[pixel + 1]! + out[pixel + 2]!) / 2
      }
    }
  }
}

function isRed(r: number, g: number, b: number): boolean {
  if (r - Math.max(g, b) < RED_EXCESS) return false
  const hue = gdipHue(r, g, b)
  return hue <= RED_HUES || hue >= 256 - RED_HUES
}
