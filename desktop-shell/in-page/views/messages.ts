/** In the page's own pixels. */
export interface ViewPlace {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
  /** The top left corner first, then clockwise. */
  readonly cornerRadii: readonly number[]
  /** The view's page shows what an input method has not finished. */
  readonly showsComposition?: boolean
}

/** Between the documents of a view and the main process. */
/** A page has copied something. Only after the user has done something there does it count. */
export const COPIED_CHANNEL = "shell:copied"

export interface CopiedContent {
  /** When it was copied, as `Date.now` told it there. */
  readonly at: number
  readonly text?: string
  readonly html?: string
  /** In base64. */
  readonly png?: string
}

export const PickerChannels = { OPEN: "shell:open-picker", VALUE: "shell:picked" } as const

/** Of fields whose calendars, clocks and palettes are windows of the browser. */
export const pickerTypes: ReadonlySet<string> = new Set([
  "date",
  "time",
  "datetime-local",
  "month",
  "week",
  "color"
])

/** A field of a view's page that wants a calendar or the like, and where it is. */
export interface PickerRequest extends Omit<ViewPlace, "cornerRadii" | "showsComposition"> {
  readonly type: string
  readonly value: string
  readonly min: string
  readonly max: string
  readonly step: string
}

/** The user has picked something, and may go on doing so. */
export interface PickedValue {
  readonly kind: "picked"
  readonly value: string
}

/** What a field of a view's page takes. */
export interface FileRequest {
  /** Types and endings, as in the field's attribute. */
  readonly accept: string
  readonly isMultiple: boolean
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
  /** What an input method has so far. Empty when it takes it back. */
  | {
      readonly kind: "compose"
      readonly text: string
      readonly selectionStart: number
      readonly selectionEnd: number
    }

/** A picture is on the screen, and the next one may come. */
export interface ViewDrawn {
  readonly kind: "drawn"
  readonly series: number
}

/** What the page around a view tells of it. */
export interface ViewReport {
  readonly type: "view"
  readonly view: number
  readonly news: ViewInput | ViewDrawn | PickedValue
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
