/** All in screen points, from the top left corner of the primary display. */
export interface Point {
  readonly x: number
  readonly y: number
}

export interface Size {
  readonly width: number
  readonly height: number
}

export interface Rectangle extends Point, Size {}

export interface Display {
  readonly id: string
  readonly isPrimary: boolean
  readonly bounds: Rectangle
  /** What panels and docks leave free. */
  readonly workArea: Rectangle
  readonly scaleFactor: number
}
