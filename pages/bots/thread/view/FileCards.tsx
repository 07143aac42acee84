/*
 * Shows files as rows of name and size, with the name as a download link where there is an
 * address.
 */
import { cn } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"

interface FileCardsProps {
  /**
   * The uri and name together are a row's key, so no two files should share both.
   */
  readonly files: readonly {
    readonly name: string
    /** In bytes. */
    readonly size?: number
    /**
     * When it is missing, null or empty, the name is plain text.
     */
    readonly uri?: string | null
  }[]
  readonly className?: string
}

/** Files in one card, a row each. */
export function FileCards({ files, className }: FileCardsProps) {
  const t = useTranslations("Bots.thread")
  // Sizes are counted in units of 1024 bytes and never shown below 1: 12 bytes read as 1 kB, 1536
  // as 2 kB.
  const format = useFormatter()
  // Comes after the hooks, which must run on each render, and avoids an empty bordered box.
  if (files.length === 0) return null
  return (
    <ul
      aria-label={t("files")}
      className={cn("flex flex-col divide-y rounded-card-md border text-ui-sm", className)}
    >
      {files.map(({ name, size, uri }) => (
        <li key={`${uri ?? ""} ${name}`} className="flex min-w-0 gap-3 px-hang py-2">
          <span dir="auto" className="min-w-0 flex-1 truncate">
            {uri ? (
              <a href={uri} download={name}>
                {name}
              </a>
            ) : (
              name
            )}
          </span>
          {size !== undefined && (
            <span className="text-subtle">
              {format.number(Math.max(1, Math.round(size / 1024)), {
                style: "unit",
                unit: "kilobyte"
              })}
            </span>
          )}
        </li>
      ))}
    </ul>
  )
}
