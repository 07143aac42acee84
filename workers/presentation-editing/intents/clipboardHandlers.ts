/*
 * Turns a paste into a single engine command, after looking up in the current document the slide
 * that the intent names. Copied drawings go through `plainDiagramCopies` together with the shapes
 * already on that slide, while a copied slide is handed on as it is.
 */
import { plainDiagramCopies } from "../clipboard/plainDiagramCopies.ts"
import { requireSlide } from "../targets.ts"
import { presentationPixelsToEmu } from "../units.ts"
import type { IntentHandlers } from "./IntentHandler.ts"

export const clipboardHandlers: IntentHandlers<"elements.paste" | "slide.paste"> = {
  "elements.paste"({ document }, { slideId, clipboard, offset }) {
    // Throws when the slide has gone, so no command is made for it.
    const { handle: slideHandle, shapes } = requireSlide(document, slideId)
    const { elements, relationships, tableStyles } = clipboard
    return [
      {
        kind: "pasteDrawings",
        slideHandle,
        drawings: plainDiagramCopies(elements, shapes),
        relationships,
        tableStyles,
        offsetX: presentationPixelsToEmu(offset.x),
        offsetY: presentationPixelsToEmu(offset.y)
      }
    ]
  },
  "slide.paste": ({ document }, { afterSlideId, clipboard }) => [
    {
      kind: "pasteSlide",
      afterSlideHandle: afterSlideId === null ? null : requireSlide(document, afterSlideId).handle,
      slide: clipboard
    }
  ]
}
