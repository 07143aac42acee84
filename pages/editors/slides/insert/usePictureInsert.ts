import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { choosePicture } from "./choosePicture.ts"
import { insertPresentationImage, type PictureTarget } from "./insertPresentationImage.ts"

interface PictureInsert {
  readonly insertPicture: (file: File, target?: PictureTarget) => Promise<void>
  /** Asks which one. */
  readonly insertChosenPicture: (target?: PictureTarget) => Promise<void>
}

/** Puts pictures on the slide that is shown, and says when a file is none. */
export function usePictureInsert(): PictureInsert {
  const t = useTranslations("Slides.insert")
  const { interaction } = useOpenDeck().session
  const insertPicture = async (file: File, target?: PictureTarget): Promise<void> => {
    const outcome = await insertPresentationImage(interaction, file, target)
    if (outcome === "no-picture") toast.error(t("no_picture"))
  }
  return {
    insertPicture,
    async insertChosenPicture(target) {
      const file = await choosePicture()
      if (file) await insertPicture(file, target)
    }
  }
}
