/** Decks are shown and edited up to here. */
export const PRESENTATION_MAX_SLIDE_COUNT = 500

/**
 * Where workers get this machine's fonts from, on the app's own origin: "korean/regular" after it is the file
 * of a Korean font.
 */
export const SYSTEM_FONTS_PATH = "/fonts/system/"

/** What the preview worker answers to the bytes of a deck. */
export type PresentationPreview =
  | {
      readonly type: "ready"
      /** SVG documents from the first slide on. Heavy decks show only their first slides. */
      readonly slides: readonly Blob[]
      /** Of the whole deck. */
      readonly slideCount: number
      /** In pixels, of each slide. */
      readonly width: number
      readonly height: number
    }
  | { readonly type: "too_large" }
  | { readonly type: "failed" }

/** Several decks may be asked for at once; the answer has the question's id. */
export interface PreviewQuestion {
  readonly id: number
  readonly pptx: ArrayBuffer
}

export interface PreviewAnswer {
  readonly id: number
  readonly preview: PresentationPreview
}

/** What the PDF export worker is asked, once. */
export interface PresentationPdfRequest {
  readonly pptx: ArrayBuffer
  /** Of the PDF document. */
  readonly title?: string
}

export type PresentationPdfAnswer =
  | { readonly status: "success"; readonly pdf: Uint8Array }
  | { readonly status: "error"; readonly message: string }
