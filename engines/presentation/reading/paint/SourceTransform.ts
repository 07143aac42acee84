import type { Emu, OoxmlAngle } from "../../../office-files/index.ts"

/** The place of a drawing before it is turned about its centre. */
export interface SourceTransform {
  readonly offsetX: Emu
  readonly offsetY: Emu
  readonly width: Emu
  readonly height: Emu
  readonly rotation?: OoxmlAngle
  /** Present only when the drawing is flipped. */
  readonly flipHorizontal?: true
  readonly flipVertical?: true
}
