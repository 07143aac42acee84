const CONST_BITS = 13
const PASS1_BITS = 2

const fix = (value: number) => Math.round(value * (1 << CONST_BITS))
const F0_298 = fix(0.298631336)
const F0_390 = fix(0.39018064)
const F0_541 = fix(0.5411961)
const F0_765 = fix(0.765366865)
const F0_899 = fix(0.899976223)
const F1_175 = fix(1.175875602)
const F1_501 = fix(1.50132111)
const F1_847 = fix(1.847759065)
const F1_961 = fix(1.96157056)
const F2_053 = fix(2.053119869)
const F2_562 = fix(2.562915447)
const F3_072 = fix(3.072711026)

/** The column or row that is being transformed. */
const line = new Int32Array(8)

/**
 * Multiplies a block by its quantisers and turns it into 8 rows of 8 samples, `stride` apart. Coefficients
 * and quantisers are in natural order. `ws` holds 64 numbers between the two passes.
 */
export function idctBlock(
  coef: Int16Array,
  offset: number,
  quant: Uint16Array,
  out: Uint8Array,
  outOffset: number,
  stride: number,
  ws: Int32Array
): void {
  for (let x = 0; x < 8; x++) {
    const at = offset + x
    const isFlat =
      (coef[at + 8]! |
        coef[at + 16]! |
        coef[at + 24]! |
        coef[at + 32]! |
        coef[at + 40]! |
        coef[at + 48]! |
        coef[at + 56]!) ===
      0
    if (isFlat) {
      const value = (coef[at]! * quant[x]!) << PASS1_BITS
      for (let i = x; i < 64; i += 8) ws[i] = value
      continue
    }
    for (let i = 0; i < 8; i++) line[i] = coef[at + i * 8]! * quant[x + i * 8]!
    idct1d()
    for (let i = 0; i < 8; i++) ws[x + i * 8] = descale(line[i]!, CONST_BITS - PASS1_BITS)
  }
  for (let y = 0; y < 8; y++) {
    const from = y * 8
    const to = outOffset + y * stride
    let rest = 0
    for (let i = 1; i < 8; i++) rest |= ws[from + i]!
    if (rest === 0) {
      const sample = toSample(descale(ws[from]!, PASS1_BITS + 3))
      // Calling fill() for eight bytes takes longer.
      for (let i = 0; i < 8; i++) out[to + i] = sample
      continue
    }
    for (let i = 0; i < 8; i++) line[i] = ws[from + i]!
    idct1d()
    for (let i = 0; i < 8; i++) {
      out[to + i] = toSample(descale(line[i]!, CONST_BITS + PASS1_BITS + 3))
    }
  }
}

/** The transform of Loeffler, Ligtenberg and Moschytz. Results are scaled up by `CONST_BITS`. */
function idct1d(): void {
  const shared = (line[2]! + line[6]!) * F0_541
  const even2 = shared - line[6]! * F1_847
  const even3 = shared + line[2]! * F0_765
  const even0 = (line[0]! + line[4]!) * (1 << CONST_BITS)
  const even1 = (line[0]! - line[4]!) * (1 << CONST_BITS)
  const a = line[7]!
  const b = line[5]!
  const c = line[3]!
  const d = line[1]!
  const z5 = (a + c + b + d) * F1_175
  const z1 = (a + d) * -F0_899
  const z2 = (b + c) * -F2_562
  const z3 = (a + c) * -F1_961 + z5
  const z4 = (b + d) * -F0_390 + z5
  const odd0 = a * F0_298 + z1 + z3
  const odd1 = b * F2_053 + z2 + z4
  const odd2 = c * F3_072 + z2 + z3
  const odd3 = d * F1_501 + z1 + z4
  line[0] = even0 + even3 + odd3
  line[7] = even0 + even3 - odd3
  line[1] = even1 + even2 + odd2
  line[6] = even1 + even2 - odd2
  line[2] = even1 - even2 + odd1
  line[5] = even1 - even2 - odd1
  line[3] = even0 - even3 + odd0
  line[4] = even0 - even3 - odd0
}

/** Shifts right, rounding to nearest. */
function descale(value: number, bits: number): number {
  return (value + (1 << (bits - 1))) >> bits
}

function toSample(value: number): number {
  return value < -128 ? 0 : value > 127 ? 255 : value + 128
}
