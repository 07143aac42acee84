export const TAG = { onCurve: 1, touchedX: 2, touchedY: 4 } as const

/** Points that instructions move: those of the glyph, or the helping ones of the twilight zone. */
export class Zone {
  readonly n: number
  /** In font units. */
  readonly orusX: Int32Array
  readonly orusY: Int32Array
  /** Scaled, before any instruction. */
  readonly orgX: Int32Array
  readonly orgY: Int32Array
  readonly curX: Int32Array
  readonly curY: Int32Array
  readonly tags: Uint8Array
  endPts: readonly number[] = []

  constructor(n: number) {
    this.n = n
    this.orusX = new Int32Array(n)
    this.orusY = new Int32Array(n)
    this.orgX = new Int32Array(n)
    this.orgY = new Int32Array(n)
    this.curX = new Int32Array(n)
    this.curY = new Int32Array(n)
    this.tags = new Uint8Array(n)
  }

  clone(): Zone {
    const copy = new Zone(this.n)
    copy.orusX.set(this.orusX)
    copy.orusY.set(this.orusY)
    copy.orgX.set(this.orgX)
    copy.orgY.set(this.orgY)
    copy.curX.set(this.curX)
    copy.curY.set(this.curY)
    copy.tags.set(this.tags)
    copy.endPts = [...this.endPts]
    return copy
  }

  has(point: number): boolean {
    return point >= 0 && point < this.n
  }
}
