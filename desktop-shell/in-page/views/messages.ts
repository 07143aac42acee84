/** In the page's own pixels. */
export interface ViewPlace {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** What the user does in an embedded view, in the words of the browser's protocol. */
export type ViewInput =
  | {
      readonly kind: "mouse"
      readonly type: "mousePressed" | "mouseReleased" | "mouseMoved" | "mouseWheel"
      /** From the view's corner. */
      readonly x: number
      readonly y: number
      readonly button: "none" | "left" | "middle" | "right" | "back" | "forward"
      readonly buttons: number
      readonly clickCount: number
      readonly modifiers: number
      readonly deltaX: number
      readonly deltaY: number
    }
  | {
      readonly kind: "key"
      readonly type: "keyDown" | "rawKeyDown" | "keyUp"
      readonly key: string
      readonly code: string
      /** What the key types; empty for most. */
      readonly text: string
      readonly windowsVirtualKeyCode: number
      readonly location: number
      readonly modifiers: number
      readonly autoRepeat: boolean
    }
  /** Pasted, or put together from several keys. */
  | { readonly kind: "text"; readonly text: string }

/** A picture is on the screen, and the next one may come. */
export interface ViewDrawn {
  readonly kind: "drawn"
  readonly series: number
}

/** What the page around a view tells of it. */
export interface ViewReport {
  readonly type: "view"
  readonly view: number
  readonly news: ViewInput | ViewDrawn
}

/** A view as it looks now. */
export interface ViewPicture {
  readonly view: number
  /** Of pictures of one size. */
  readonly series: number
  readonly jpeg: Uint8Array<ArrayBuffer>
  /** In the page's own pixels. */
  readonly width: number
  readonly height: number
}
