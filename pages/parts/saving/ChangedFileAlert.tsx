/*
 * Lists the two versions of a file that was changed in two places, with a row for each to view it,
 * download it or choose it. It keeps no state: the parent says which version is in view and when
 * each was changed, and gets every press back through a callback with the version it concerns.
 */
import { SivoAlert, SivoButton } from "../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../base/i18n/index.ts"
import type { ChosenText } from "./ChangedElsewhere.tsx"

export interface ChangedFileAlertProps {
  readonly className?: string
  /** When each was changed last. Absent until it is known. */
  readonly changedAt: Readonly<Record<ChosenText, Date | undefined>>
  /** The one in view. */
  readonly shown: ChosenText
  /**
   * Is called only for the version that is not in view, as the button of the other is disabled.
   */
  readonly onShow: (file: ChosenText) => void
  readonly onDownload: (file: ChosenText) => void
  /**
   * Settles which version is chosen; looking and downloading have callbacks of their own.
   */
  readonly onChoose: (file: ChosenText) => void
}

/**
 * Sets the order of the rows. The values also serve as keys of changedAt and as parts of
 * translation keys, so a new one needs its texts as well.
 */
const files = ["mine", "theirs"] as const

/** Somebody has changed a file while its user did: both to look at and to take along, and the choice. */
export function ChangedFileAlert({
  className,
  changedAt,
  shown,
  onShow,
  onDownload,
  onChoose
}: ChangedFileAlertProps) {
  const t = useTranslations("Saving.file_conflict")
  const format = useFormatter()
  return (
    <SivoAlert status="warning" title={t("title")} className={className}>
      <p>{t("description")}</p>
      <ul className="mt-2 flex flex-col gap-2">
        {files.map((file) => {
          // While the time is not known, the row stands without it and its buttons work all the
          // same.
          const time = changedAt[file]
          // The buttons to show and to download read alike in both rows, so their labels name the
          // version for screen readers. The button to choose has a text of its own for each.
          return (
            <li key={file} className="flex flex-wrap items-center gap-x-1">
              <span className="me-auto">
                {t(file)}
                {time && (
                  <span className="ms-1 text-subtle">
                    {format.dateTime(time, { dateStyle: "short", timeStyle: "short" })}
                  </span>
                )}
              </span>
              <span className="-ms-2 flex flex-wrap">
                <SivoButton
                  variant="ghost"
                  size="sm"
                  aria-pressed={shown === file}
                  aria-label={t("show_label", { file: t(file) })}
                  isDisabled={shown === file}
                  onClick={() => onShow(file)}
                >
                  {t(shown === file ? "shown" : "show")}
                </SivoButton>
                <SivoButton
                  variant="ghost"
                  size="sm"
                  aria-label={t("download_label", { file: t(file) })}
                  onClick={() => onDownload(file)}
                >
                  {t("download")}
                </SivoButton>
                <SivoButton variant="secondary" size="sm" onClick={() => onChoose(file)}>
                  {t(`choose.${file}`)}
                </SivoButton>
              </span>
            </li>
          )
        })}
      </ul>
    </SivoAlert>
  )
}
