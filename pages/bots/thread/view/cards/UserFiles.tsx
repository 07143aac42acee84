import { useState, type ComponentProps } from "react"
import type { UserFile } from "#shared/records/bots/userMessages.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useBlobSource } from "../../../../parts/previews/index.ts"
import { PictureWithActions } from "../../../../talk/files/index.ts"
import type { OutboxFile } from "../../outbox/OutboxMessage.ts"
import { FileCards } from "./FileCards.tsx"

export type SentFile = UserFile | OutboxFile

/** What came with a message of the user: pictures to look at, and all else by name. */
export function UserFiles({ files }: { readonly files: readonly SentFile[] }) {
  const t = useTranslations("Bots.thread")
  const [broken, setBroken] = useState<readonly SentFile[]>([])
  const isShown = (file: SentFile): boolean =>
    file.mimeType.startsWith("image/") && !broken.includes(file)
  const pictures = files.filter(isShown)
  return (
    <>
      {pictures.length > 0 && (
        <ul aria-label={t("pictures")} className="-mx-hang mb-2 flex flex-wrap gap-2">
          {pictures.map((picture, place) => (
            // Several may have the same name, and none of them moves.
            // oxlint-disable-next-line react/no-array-index-key
            <li key={place} className="max-w-full">
              <Picture
                picture={picture}
                onError={() => setBroken((known) => [...known, picture])}
              />
            </li>
          ))}
        </ul>
      )}
      <FileCards files={files.filter((file) => !isShown(file))} className="-mx-hang mb-2" />
    </>
  )
}

/** As high before it has loaded: nothing moves then. */
const pictureClasses =
  "h-30 w-auto max-w-60 min-w-20 rounded-card-md border border-default bg-muted object-cover"

interface PictureProps {
  readonly picture: SentFile
  /** It can't be shown: its kind isn't known here, or it is gone. */
  readonly onError: () => void
}

function Picture({ picture, onError }: PictureProps) {
  const { name, uri } = picture
  const shown = { alt: name, className: pictureClasses, onError }
  // On its way it has no address that lasts.
  if ("data" in picture && picture.data) return <PictureOnItsWay data={picture.data} {...shown} />
  return uri === null ? name : <PictureWithActions src={uri} fileName={name} {...shown} />
}

interface PictureOnItsWayProps extends ComponentProps<"img"> {
  readonly data: Blob
}

const PictureOnItsWay = ({ data, ...imageProps }: PictureOnItsWayProps) => (
  <img ref={useBlobSource(data)} {...imageProps} />
)
