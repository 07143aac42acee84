/** By which way a picture came onto a slide. */
export type PictureSource = "file" | "drop" | "clipboard"

/** How somebody works on a deck, for usage events: never what they write or show. */
export type PresentationAction =
  | { readonly action: "slide_sorter_opened" | "slide_sorter_closed" }
  | {
      readonly action: "image_inserted"
      readonly format: "png" | "jpeg"
      readonly image_bytes: number
      readonly source: PictureSource
      readonly source_bytes: number
    }
  | {
      readonly action: "image_rejected"
      readonly reason: "no-picture" | "deck-full" | "failed"
      readonly source: PictureSource
    }
