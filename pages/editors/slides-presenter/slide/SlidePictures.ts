import type { EditorMedia } from "#shared/records/presentations/editorMessages.ts"

const PICTURE_ADDRESS = /presentation-media:[\w-]+/g

/** The pictures of an open deck. Drawings name them, and the page shows them from its memory. */
export class SlidePictures {
  readonly #urls = new Map<string, string>()

  take(media: readonly EditorMedia[]): void {
    for (const { href, blob } of media) this.#urls.set(href, URL.createObjectURL(blob))
  }

  /** The drawing with addresses that the page can open. */
  inPlace(svg: string): string {
    return svg.replaceAll(PICTURE_ADDRESS, (href) => this.#urls.get(href) ?? "")
  }

  end(): void {
    for (const url of this.#urls.values()) URL.revokeObjectURL(url)
    this.#urls.clear()
  }
}
