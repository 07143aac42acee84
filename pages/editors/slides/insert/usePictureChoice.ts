import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { coverCrop } from "../backgrounds/framing.ts"
import { choosePicture } from "./choosePicture.ts"
import { preparePresentationImage } from "./insertPresentationImage.ts"

type ChosenPicture = Pick<IntentOf<"image.replace">, "picture" | "crop">

/** Asks for a picture, cut so that it fills a frame. Null when there is none, which is said where a file is none. */
export function usePictureChoice(): (
  frame: Pick<SlideBounds, "width" | "height">
) => Promise<ChosenPicture | null> {
  const t = useTranslations("Slides.insert")
  return async (frame) => {
    const file = await choosePicture()
    if (!file) return null
    const image = await preparePresentationImage(file)
    if (!image) {
      toast.error(t("no_picture"))
      return null
    }
    return { picture: { bytes: image.bytes, name: file.name }, crop: coverCrop(image, frame) }
  }
}
