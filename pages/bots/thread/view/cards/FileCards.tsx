import { cn, SivoDocumentIcon } from "../../../../base/design-system/index.ts"
import { useFormatFileSize, useTranslations } from "../../../../base/i18n/index.ts"
import { MessageLink } from "../../../../talk/message-parts/index.ts"

export interface CardFile {
  readonly name: string
  /** In bytes. */
  readonly size?: number | null
  /** Where it is read. */
  readonly uri?: string | null
  /** Of a document, which has no address of its own. */
  readonly path?: string
}

interface FileCardsProps {
  readonly files: readonly CardFile[]
  readonly label?: string
  readonly testId?: string
  readonly className?: string
  /** Opens a document. */
  readonly onOpen?: ((path: string) => void) | null
}

/** Files in one card, a row each. */
export function FileCards({ files, label, testId, className, onOpen }: FileCardsProps) {
  const t = useTranslations("Bots.thread")
  const formatSize = useFormatFileSize()
  if (files.length === 0) return null
  return (
    <ul
      aria-label={label ?? t("files")}
      data-testid={testId}
      className={cn(
        "flex flex-col divide-y divide-default overflow-hidden rounded-card-md border border-default text-ui-sm",
        className
      )}
    >
      {files.map(({ name, size, uri, path }, place) => (
        // Several may have the same name, and they only become more.
        // oxlint-disable-next-line react/no-array-index-key
        <li key={place} className="flex min-w-0 items-center gap-2.5 px-hang py-2">
          <SivoDocumentIcon name={name} />
          {/* The ring of the focus needs room inside of what cuts the name. */}
          <span dir="auto" className="-m-1 min-w-0 flex-1 truncate p-1">
            {uri ? (
              <FileLink uri={uri} name={name} />
            ) : path !== undefined && onOpen ? (
              <button type="button" className="max-w-full truncate" onClick={() => onOpen(path)}>
                {name}
              </button>
            ) : (
              name
            )}
          </span>
          {typeof size === "number" && (
            <span className="shrink-0 text-ui-xs text-subtle">{formatSize(size)}</span>
          )}
        </li>
      ))}
    </ul>
  )
}

/** Nobody is led out of the app by a name alone: other bots write such addresses, too. */
const FileLink = ({ uri, name }: { readonly uri: string; readonly name: string }) =>
  URL.parse(uri, location.href)?.origin === location.origin ? (
    <a href={uri} download={name}>
      {name}
    </a>
  ) : (
    <MessageLink href={uri}>{name}</MessageLink>
  )
