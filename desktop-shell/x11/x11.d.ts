/** The part of the package that we use; it brings no types. */
declare module "x11" {
  type Answer<Value> = (error: Error | null, value: Value) => void

  export interface XProperty {
    readonly data: Buffer
  }

  export interface XPointer {
    readonly rootX: number
    readonly rootY: number
  }

  /** As it is for a key; other events have other fields. */
  export interface XEvent {
    readonly name: string
    /** Of a property that has changed, with its window. */
    readonly atom: number
    readonly wid: number
    /** Of a window that was made. */
    readonly parent: number
    readonly keycode: number
    /** The modifiers that were held. */
    readonly buttons: number
    /** A window whose shape has changed, which of its shapes, and the box around it. */
    readonly window: number
    readonly kind: number
    readonly x: number
    readonly y: number
    readonly width: number
    readonly height: number
  }

  /** Rectangles are [x, y, width, height]. */
  export interface XShape {
    readonly Op: { readonly Set: number }
    readonly Kind: { readonly Bounding: number; readonly Input: number }
    SelectInput(window: number, isOn: 0 | 1): void
    Rectangles(
      operation: number,
      kind: number,
      window: number,
      x: number,
      y: number,
      rectangles: readonly (readonly [number, number, number, number])[]
    ): void
  }

  export interface XClient {
    readonly atoms: { readonly ATOM: number; readonly CARDINAL: number; readonly WINDOW: number }
    require(extension: "shape", answer: Answer<XShape>): void
    on(event: "error" | "end", listener: (error: Error) => void): void
    on(event: "event", listener: (event: XEvent) => void): void
    removeListener(event: "event", listener: (event: XEvent) => void): void
    InternAtom(onlyIfExists: boolean, name: string, answer: Answer<number>): void
    GetProperty(
      deletes: number,
      window: number,
      name: number,
      type: number,
      offset: number,
      length: number,
      answer: Answer<XProperty>
    ): void
    ChangeProperty(
      mode: number,
      window: number,
      name: number,
      type: number,
      format: 8 | 16 | 32,
      data: readonly number[]
    ): void
    SendEvent(
      destination: number,
      propagates: number,
      eventMask: number,
      event: Readonly<Record<string, unknown>>
    ): void
    SendClientMessage(
      destination: number,
      window: number,
      type: number,
      format: 8 | 16 | 32,
      data: readonly number[]
    ): void
    ChangeWindowAttributes(window: number, values: { readonly eventMask: number }): void
    ConfigureWindow(
      window: number,
      bounds: {
        readonly x: number
        readonly y: number
        readonly width: number
        readonly height: number
      }
    ): void
    MapWindow(window: number): void
    UnmapWindow(window: number): void
    QueryPointer(window: number, answer: Answer<XPointer>): void
    GetInputFocus(answer: Answer<unknown>): void
    /** The answer says that it has dealt with an error. */
    GrabKey(
      window: number,
      ownerEvents: number,
      modifiers: number,
      keycode: number,
      pointerMode: number,
      keyboardMode: number,
      answer: (error: Error | null) => true
    ): void
    UngrabKey(window: number, keycode: number, modifiers: number): void
    GetKeyboardMapping(
      firstKeycode: number,
      count: number,
      answer: Answer<readonly (readonly number[])[]>
    ): void
  }

  export interface XDisplay {
    readonly client: XClient
    readonly screen: readonly { readonly root: number }[]
    readonly min_keycode: number
    readonly max_keycode: number
  }

  export const keySyms: Readonly<
    Record<string, { readonly code: number; readonly description: string | null }>
  >

  export function createClient(
    options: { readonly display: string; readonly shm: false },
    answer: (error: Error | null | undefined, display: XDisplay) => void
  ): XClient
}
