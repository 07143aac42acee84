/** The few things beside the language that every host of an engine has. */

declare class TextDecoder {
  constructor(label?: string, options?: { fatal?: boolean; ignoreBOM?: boolean })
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
  font: string
  measureText(text: string): { readonly width: number }
}

declare class URL {
  constructor(url: string)
  readonly href: string
}
