/** In units of its slide. */
export interface Box {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

export interface Size {
  readonly width: number
  readonly height: number
}

export interface Point {
  readonly x: number
  readonly y: number
}

/** What geometry has to know of something that stands on a slide. */
export interface SlideElement {
  /** Absent where it has no frame of its own. */
  readonly bounds?: Box | null | undefined
  /** In degrees. */
  readonly rotation: number
  /** Of the group that it is a part of. */
  readonly groupId?: string | null | undefined
  /** By which comments name it. */
  readonly builderElementId?: string | null | undefined
}
