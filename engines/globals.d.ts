/** The few things beside the language that every host of an engine has. */

declare class TextDecoder {
  /**
   * With `fatal`, malformed bytes throw instead of becoming U+FFFD. With `ignoreBOM`, a byte order
   * mark stays in the text.
   */
  constructor(label?: string, options?: { fatal?: boolean; ignoreBOM?: boolean })
  /**
   * With `stream`, a character cut off at the end of the input is held back for the next call.
   */
  decode(input?: ArrayBufferView | ArrayBuffer, options?: { stream?: boolean }): string
}

declare class TextEncoder {
  encode(input?: string): Uint8Array<ArrayBuffer>
}

/** Only some hosts draw text. */
declare const OffscreenCanvas:
  | undefined
  | (new (
      width: number,
      height: number
    ) => {
      getContext(kind: "2d"): TextContext | null
    })

interface TextContext {
  /**
   * A value that is not a valid CSS font is ignored, and the former font stays.
   */
  font: string
  measureText(text: string): { readonly width: number }
}

declare class URL {
  /**
   * Throws when the text is not a valid absolute address.
   */
  constructor(url: string)
  readonly href: string
}

declare class Blob {
  constructor(parts: readonly (Uint8Array | string)[], options?: { type?: string })
  readonly size: number
  readonly type: string
  arrayBuffer(): Promise<ArrayBuffer>
}

declare namespace WebAssembly {
  type Module = object & { readonly module?: never }
  // Compiles at once and blocks the thread meanwhile, unlike `compile`.
  const Module: new (bytes: ArrayBuffer | Uint8Array) => Module
  class Instance {
    constructor(module: Module, imports?: Imports)
    readonly exports: Readonly<Record<string, unknown>>
  }
  class Memory {
    /**
     * Has to be read again after `grow`, which detaches the former buffer and the views on it.
     */
    readonly buffer: ArrayBuffer
    /** By pages of 64 KB. */
    grow(pages: number): number
  }
  class Table {
    /** Gives the length before. */
    grow(entries: number): number
    set(index: number, value: unknown): void
  }
  type Imports = Readonly<
    Record<string, Readonly<Record<string, (...values: number[]) => unknown>>>
  >
  function compile(bytes: ArrayBuffer | Uint8Array): Promise<Module>
}

declare const crypto: {
  randomUUID(): string
}

/** Only some hosts have it. */
declare const setImmediate: undefined | ((callback: () => void) => unknown)
declare const MessageChannel: undefined | (new () => { port1: MessagePort; port2: MessagePort })
/**
 * Hosts differ in what they return here: browsers give a number, Node an object.
 */
declare function setTimeout(callback: () => void, delayMs: number): unknown

interface MessagePort {
  addEventListener(type: "message", listener: () => void, options?: { once?: boolean }): void
  /**
   * Needed with `addEventListener`: until then, messages wait in the port's queue.
   */
  start(): void
  postMessage(message: null): void
  close(): void
}
