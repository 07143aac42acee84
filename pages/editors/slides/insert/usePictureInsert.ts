/*
 * Gives components two ways to put a picture on the open deck's slide, one for a dropped file and
 * one that asks for a file first. Both run through the same inner function, which hands the file
 * and its source to insertPresentationImage and waits for the result.
 */
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import type { PictureSource } from "../session/PresentationAction.ts"
import { choosePicture } from "./choosePicture.ts"
import { insertPresentationImage, type PictureTarget } from "./insertPresentationImage.ts"

interface PictureInsert {
  readonly insertDroppedPicture: (file: File, target: PictureTarget) => Promise<void>
  /** Asks which one. */
  readonly insertChosenPicture: (target?: PictureTarget) => Promise<void>
}

/** Puts pictures on the slide that is shown, and says when a file is none. */
export function usePictureInsert(): PictureInsert {
  const t = useTranslations("Slides.insert")
  const openDeck = useOpenDeck()
  const insert = async (
    file: File,
    source: PictureSource,
    target: PictureTarget | undefined
  ): Promise<void> => {
    const result = await insertPresentationImage(openDeck, file, source, target)
    // The reasons "deck-full" and "failed" show no toast here, and the promise resolves without
    // telling the caller of them.
    if (result.status === "rejected" && result.reason === "no-picture") toast.error(t("no_picture"))
  }
  return {
    insertDroppedPicture: (file, target) => insert(file, "drop", target),
    async insertChosenPicture(target) {
      const file = await choosePicture()
      if (file) await insert(file, "file", target)
    }
  }
}
