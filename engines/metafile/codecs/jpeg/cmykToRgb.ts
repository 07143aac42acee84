/** Nodes along each axis of the table. */
const N = 9
const STRIDES = [N * N * N, N * N, N, 1] as const
const STEP = 4096

/**
 * What inks printed over each other look like on white paper, in offset print: nothing, cyan, magenta, both,
 * then the same with yellow. Cyan swallows all red before it covers everything, hence less than none.
 */
const OVERPRINTS = [
  [255, 255, 255],
  [-45, 174, 239],
  [236, 0, 140],
  [46, 49, 146],
  [255, 242, 0],
  [0, 166, 81],
  [237, 28, 36],
  [55, 52, 53]
] as const
const BLACK = [35, 31, 32] as const

let table: Float64Array | null = null
const sums = new Float64Array(3)
/** The inks whose colour the sums hold: neighbours are often alike. */
let lastInks = -1

// The colour that is being looked up: its place on each axis, the part behind the node, the axes by that part.
const positions = new Int32Array(4)
const fractions = new Int32Array(4)
const order = new Uint8Array(4)

/** Writes the colour of four inks (0 to 255, more is more ink) as red, green and blue. */
export function cmykToRgb(
  c: number,
  m: number,
  y: number,
  k: number,
  out: Uint8Array,
  at: number
): void {
  const inks = ((c << 16) | (m << 8) | y) * 256 + k
  if (inks !== lastInks) {
    table ??= buildNodes()
    const scale = ((N - 1) * STEP) / 255
    positions[0] = c * scale + 0.5
    positions[1] = m * scale + 0.5
    positions[2] = y * scale + 0.5
    positions[3] = k * scale + 0.5
    interpolate(table, sums)
    lastInks = inks
  }
  for (let channel = 0; channel < 3; channel++) out[at + channel] = sums[channel]! / STEP + 0.5
}

/**
 * Looks up `positions` between the nodes around them, walking from the lowest node along one axis after the
 * other, the longest way first. The sums are `STEP` times too large.
 */
function interpolate(nodes: Float64Array, sums: Float64Array): void {
  let node = 0
  for (let axis = 0; axis < 4; axis++) {
    const index = Math.min(N - 2, Math.floor(positions[axis]! / STEP))
    const fraction = positions[axis]! - index * STEP
    fractions[axis] = fraction
    node += index * STRIDES[axis]!
    let place = axis
    for (; place > 0 && fractions[order[place - 1]!]! < fraction; place--) {
      order[place] = order[place - 1]!
    }
    order[place] = axis
  }
  let before = STEP
  sums.fill(0)
  for (let step = 0; step <= 4; step++) {
    const axis = order[step]
    const after = axis === undefined ? 0 : fractions[axis]!
    const weight = before - after
    if (weight > 0) {
      for (let channel = 0; channel < 3; channel++) {
        sums[channel]! += nodes[node * 3 + channel]! * weight
      }
    }
    if (axis !== undefined) node += STRIDES[axis]!
    before = after
  }
}

/**
 * A raster of four inks shows each overprint on a part of the paper, which follows from how much each ink
 * covers. Mixing those parts as screen colours, and not as light, allows for the dots that grow in print.
 */
function buildNodes(): Float64Array {
  const nodes = new Float64Array(N ** 4 * 3)
  for (let node = 0; node < N ** 4; node++) {
    const [c, m, y, k] = STRIDES.map((stride) => (Math.floor(node / stride) % N) / (N - 1))
    for (const [channel, black] of BLACK.entries()) {
      let value = 0
      for (const [inks, color] of OVERPRINTS.entries()) {
        const part = (inks & 1 ? c! : 1 - c!) * (inks & 2 ? m! : 1 - m!) * (inks & 4 ? y! : 1 - y!)
        value += part * color[channel]!
      }
      nodes[node * 3 + channel] = Math.max(0, value) * (1 - k! + (k! * black) / 255)
    }
  }
  return nodes
}
