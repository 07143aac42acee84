import type { Fragment } from "prosemirror-model"
import { dataUrlOf } from "../../../parts/links/index.ts"
import type { TriggerEditor } from "../../rich-text/index.ts"

/** It may outlive the elements that show it. */
export type PastedInto = Pick<TriggerEditor, "state" | "dispatch">

/** In characters. A text is refused for its size, and then nothing that is written in it gets saved. */
const MOST_CHARACTERS = 500_000
/** Twice as wide as the text, in pixels. */
const LONGEST_SIDE = 1600
const QUALITY = 0.85

/** Pasted pictures stand in the text itself, where those of a camera need more room than all words. */
export function shrinkPictures(pasted: Fragment, editor: PastedInto): void {
  const addresses = new Set<string>()
  pasted.descendants(({ type, attrs }) => {
    if (type.name === "image" && isLarge(String(attrs.src))) addresses.add(String(attrs.src))
  })
  for (const address of addresses) {
    // What is no picture stays as it is.
    shrink(address).then(
      (smaller) => replace(editor, address, smaller),
      () => {}
    )
  }
}

/** Drawings keep their lines. */
const isLarge = (address: string): boolean =>
  address.length > MOST_CHARACTERS && /^data:image\/(?!svg)/.test(address)

async function shrink(address: string): Promise<string> {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  const { naturalWidth, naturalHeight } = picture
  const longest = Math.max(naturalWidth, naturalHeight)
  for (let side = Math.min(longest, LONGEST_SIDE); ; side *= 0.7) {
    const scale = side / longest
    const canvas = new OffscreenCanvas(
      Math.ceil(naturalWidth * scale),
      Math.ceil(naturalHeight * scale)
    )
    const context = canvas.getContext("2d")!
    context.imageSmoothingQuality = "high"
    context.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const smaller = await dataUrlOf(
      await canvas.convertToBlob({ type: "image/webp", quality: QUALITY })
    )
    if (smaller.length <= MOST_CHARACTERS) return smaller
  }
}

function replace(editor: PastedInto, address: string, smaller: string): void {
  const { tr, doc } = editor.state
  doc.descendants(({ type, attrs }, position) => {
    if (type.name === "image" && attrs.src === address) {
      tr.setNodeAttribute(position, "src", smaller)
    }
  })
  // Undo takes the whole picture back.
  if (tr.docChanged) editor.dispatch(tr.setMeta("addToHistory", false))
}
