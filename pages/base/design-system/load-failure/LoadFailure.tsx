import { SivoButton } from "../button/SivoButton.tsx"
import { cn } from "../kit/cn.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

export interface LoadFailureProps {
  /** One sentence: "The runs couldn’t be loaded." */
  readonly text: string
  readonly isRetrying?: boolean | undefined
  /** Left out where another try can't help. */
  readonly onRetry?: (() => void) | undefined
  readonly className?: string | undefined
}

/** Stands in the place of a part of a page that couldn't be loaded. A whole page has the `RouteErrorScreen`. */
export function LoadFailure({ text, isRetrying, onRetry, className }: LoadFailureProps) {
  const t = useUiTranslations("Ui.components.loadFailure")
  return (
    <div
      role="alert"
      className={cn("flex flex-wrap items-center gap-x-3 gap-y-2 text-ui-sm text-muted", className)}
    >
      <span className="min-w-0 wrap-anywhere">{text}</span>
      {onRetry && (
        <SivoButton size="sm" variant="secondary" isLoading={isRetrying} onClick={onRetry}>
          {t("tryAgain")}
        </SivoButton>
      )}
    </div>
  )
}
