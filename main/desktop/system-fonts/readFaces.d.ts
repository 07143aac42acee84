/** What a face says about itself in its OS/2 table. */
export interface SystemFace {
  /** 400 is regular, 700 bold. */
  readonly weight: number
  readonly isItalic: boolean
  hasRange(bit: number): boolean
  hasCodePage(bit: number): boolean
}
/** Reads a few hundred bytes of the file, however large it is; no faces for what is no font. */
export declare function readFaces(path: string): Promise<readonly SystemFace[]>
