/** What an element looks like, and the gradients, filters and other definitions that this refers to. */
export interface RenderResult {
  /** Elements in the space around the drawn one. */
  readonly content: string
  /** Each one complete element. */
  readonly definitions: readonly string[]
}

/** The attributes that paint a shape or a line. */
export interface Paint {
  readonly attributes: string
  readonly definitions: readonly string[]
}

/** In pixels. */
export interface Size {
  readonly width: number
  readonly height: number
}
