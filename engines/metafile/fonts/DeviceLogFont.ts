/** A font request in device pixels. */
export interface DeviceLogFont {
  readonly face: string
  /** Negative for the height of the characters, positive for that of their cell. */
  readonly height: number
  /** 0 for the proportions of the face. */
  readonly width: number
  readonly weight: number
  readonly italic: boolean
  readonly charSet: number
  readonly pitchAndFamily: number
  readonly quality: number
  /** True for text of EMF+, which keeps its places between the pixels. */
  readonly gdiPlus?: boolean
  /** Faces of fixed size have no turned letters. */
  readonly isTurned?: boolean
}
