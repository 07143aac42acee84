/*
 * Holds the pieces that the project grid and the bot grid share, so that both sections look alike
 * and fail alike.
 */
import { SivoEmptyStateCard, SivoEmptyStateCardAction } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/**
 * Columns are at least 17rem wide and share what is left. The inner min lets a column shrink with
 * a narrow container: 36rem holds two columns, while 15rem holds one of 15rem that does not spill
 * over.
 */
export const tileGridStyles = "grid grid-cols-[repeat(auto-fill,minmax(min(17rem,100%),1fr))] gap-3"

interface SectionHeadProps {
  readonly label: string
  /** Null as long as nobody knows. */
  readonly count: number | null
}

/**
 * Only null hides the number; a count of 0 is shown.
 */
export const SectionHead = ({ label, count }: SectionHeadProps) => (
  <h2 className="flex items-baseline gap-2 text-ui-md font-semibold">
    {label}
    {count !== null && <span className="text-ui-sm font-medium text-muted">{count}</span>}
  </h2>
)

interface ListLoadFailedProps {
  readonly title: string
  /**
   * While isRetrying is true the button shows that it is loading.
   */
  readonly loadError: { readonly retry: () => void; readonly isRetrying: boolean }
}

/** Stands in the grid for all that could not be loaded. */
export function ListLoadFailed({ title, loadError: { retry, isRetrying } }: ListLoadFailedProps) {
  const t = useTranslations("Bots.projects_page")
  return (
    <div role="alert" className="col-span-full">
      <SivoEmptyStateCard title={title}>
        <SivoEmptyStateCardAction variant="secondary" isLoading={isRetrying} onClick={retry}>
          {t("retry")}
        </SivoEmptyStateCardAction>
      </SivoEmptyStateCard>
    </div>
  )
}

/** As coarse as the bots' faces. */
export const PixelPlusTile = () => (
  <span aria-hidden className="relative size-10 shrink-0 rounded-card-md bg-muted">
    <span className="absolute inset-x-2.5 inset-y-4.5 bg-current" />
    <span className="absolute inset-x-4.5 inset-y-2.5 bg-current" />
  </span>
)
