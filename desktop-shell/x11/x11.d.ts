/** The part of the package that we use; it brings no types. */
declare module "x11" {
  type Answer<Value> = (error: Error | null, value: Value) => void

  export interface XProperty {
    readonly type: number
    /** How many bits one value has. */
    readonly format: 8 | 16 | 32
    readonly data: Buffer
  }

  export interface XPointer {
    readonly rootX: number
    readonly rootY: number
    /** The modifiers that are held, and in bits 13 and 14 which of the user's layouts types. */
    readonly keyMask: number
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
    /** Of a property: 0 when it was written, 1 when it was deleted. */
    readonly state: number
    /** Of selections: who asks for which form and where it is to be written, and who has it now. */
    readonly requestor: number
    readonly selection: number
    readonly target: number
    readonly property: number
    readonly time: number
    readonly owner: number
  }

  /** What a program does in the place of a keyboard: 2 presses a key, 3 lets it go. */
  export interface XTest {
    FakeInput(type: 2 | 3, keycode: number, time: 0, window: 0, x: 0, y: 0): void
  }

  export interface XFixes {
    /** The window hears of each new owner. */
    SelectSelectionInput(window: number, selection: number, eventMask: 1): void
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
    require(extension: "xtest", answer: Answer<XTest>): void
    require(extension: "fixes", answer: Answer<XFixes>): void
    AllocID(): number
    CreateWindow(
      id: number,
      parent: number,
      x: number,
      y: number,
      width: number,
      height: number,
      border: 0,
      depth: 0,
      kind: 0,
      visual: 0,
      values: { readonly eventMask: number }
    ): void
    GetSelectionOwner(selection: number, answer: Answer<number>): void
    SetSelectionOwner(owner: number, selection: number, time: 0): void
    ConvertSelection(
      requestor: number,
      selection: number,
      target: number,
      property: number,
      time: 0
    ): void
    DeleteProperty(window: number, name: number): void
    QueryTree(window: number, answer: Answer<{ readonly parent: number }>): void
    /** A bit for each key that is down. */
    QueryKeymap(answer: Answer<Buffer>): void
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
      data: readonly number[] | Buffer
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
    GetInputFocus(answer: Answer<{ readonly focus: number }>): void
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
    /** The bits that tell apart what one program has made. */
    readonly resource_mask: number
  }

  export const keySyms: Readonly<
    Record<string, { readonly code: number; readonly description: string | null }>
  >

  export function createClient(
    options: { readonly display: string; readonly shm: false },
    answer: (error: Error | null | undefined, display: XDisplay) => void
  ): XClient
}
