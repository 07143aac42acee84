/*
 * Turns requests to add or replace a picture, or to set a background, into editor commands, and
 * runs none of them itself. Bytes pass one check of their type before a command carries them, so a
 * picture of another type ends the request with an error and no commands. Crops arrive as shares
 * of the picture's sides and leave as whole numbers. The slide's background handler only looks up
 * the handle, and the exported function does the rest for whatever handle it gets.
 */
import { type EditorCommand, imageTypeOf, type SourceHandle } from "#engines/presentation/index.ts"
import type { PictureCrop } from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import { requireShape, requireSlide } from "../targets.ts"
import { frameOf } from "../units.ts"
import type { IntentHandlers } from "./IntentHandler.ts"

export const pictureHandlers: IntentHandlers<"image.add" | "image.replace" | "slide.background"> = {
  "image.add"({ document }, { slideId, picture, bounds, crop }) {
    const { handle: slideHandle } = requireSlide(document, slideId)
    return [
      {
        kind: "addPicture",
        slideHandle,
        bytes: requireShownEverywhere(picture.bytes),
        description: picture.name,
        ...frameOf(bounds),
        ...(crop && { crop: insetsOf(crop) })
      }
    ]
  },
  "image.replace"({ document }, { target, picture, crop }) {
    const { shape, handle } = requireShape(document, target)
    const bytes = requireShownEverywhere(picture.bytes)
    // A pattern of small pictures has nothing to cut off.
    const isWhole = shape.kind === "image" && shape.blipFillMode === "stretch"
    // Unlike when a picture is added, the crop isn't optional for a stretched one: all four insets
    // are sent with the new bytes, so those chosen for the old picture don't carry over. A left
    // share of 0.125 goes out as 12500.
    return [
      { kind: "replaceImage", handle, bytes, description: picture.name },
      ...(isWhole ? [{ kind: "setPictureCrop", handle, ...insetsOf(crop) } as const] : [])
    ]
  },
  "slide.background": ({ document }, { slideId, background }) => [
    backgroundCommand(requireSlide(document, slideId).handle, background)
  ]
}

type BackgroundChoice = IntentOf<"slide.background">["background"]

/** For a slide, or for a layout or master and all that inherits from it. */
export function backgroundCommand(handle: SourceHandle, choice: BackgroundChoice): EditorCommand {
  if (choice.kind === "none") return { kind: "clearBackground", handle }
  if (choice.kind === "crop") {
    return { kind: "cropBackground", handle, crop: insetsOf(choice.crop) }
  }
  if (choice.kind === "color") {
    const { color } = choice
    return { kind: "setBackground", handle, background: { kind: "solid", color } }
  }
  // The three other kinds have returned by now, so what is left has a picture.
  const bytes = requireShownEverywhere(choice.picture.bytes)
  const crop = choice.crop && insetsOf(choice.crop)
  return {
    kind: "setBackground",
    handle,
    background: { kind: "image", bytes, ...(crop && { crop }) }
  }
}

/** Not every program that opens decks shows other pictures. */
function requireShownEverywhere(bytes: Uint8Array): Uint8Array {
  const type = imageTypeOf(bytes)
  // The type is read from the bytes, not from the picture's name, and the same array is handed on.
  if (type === "png" || type === "jpeg") return bytes
  throw new Error("Only PNG and JPEG pictures can be put into a presentation.")
}

/** Files count in thousandths of a percent. */
const insetsOf = ({ left, top, right, bottom }: PictureCrop) => ({
  left: Math.round(left * 100_000),
  top: Math.round(top * 100_000),
  right: Math.round(right * 100_000),
  bottom: Math.round(bottom * 100_000)
})
