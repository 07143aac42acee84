import type { ReactNode } from "react"
import { IconXmark, SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { BrandBar } from "./BrandBar.tsx"
import { Surface } from "./Surface.tsx"

/** Of what a stranger has written: more of it nobody can read here. */
const MAX_DETAIL_LENGTH = 500

export interface PromptCardProps {
  readonly title: string
  readonly detail: string
  readonly icon: ReactNode
  /** Without it the question wants an answer. */
  readonly onDismiss?: () => void
  /** Between the question and its answers, with room of its own. */
  readonly menu?: ReactNode
  /** Its answers. */
  readonly children: ReactNode
}

/** A question. Names of meetings come from strangers, and can be of any length. */
export function PromptCard({ title, detail, icon, onDismiss, menu, children }: PromptCardProps) {
  const t = useTranslations("recorder.actions")
  const shownDetail = detail.slice(0, MAX_DETAIL_LENGTH)
  return (
    <Surface
      label={title}
      onClick={null}
      className="relative flex h-full w-full flex-col justify-between overflow-hidden rounded-card-md p-2.5 ps-3.5 text-ui-sm"
    >
      <BrandBar />
      <div className="flex items-start gap-2">
        <span className="mt-px shrink-0 text-muted">{icon}</span>
        <div className="min-w-0 flex-1">
          <div className="truncate font-medium">{title}</div>
          <div className="truncate text-muted" title={shownDetail}>
            {shownDetail}
          </div>
        </div>
        {onDismiss && (
          <SivoButton
            variant="ghost"
            size="xs"
            mode="icon-only"
            icon={IconXmark}
            aria-label={t("dismiss")}
            title={t("dismiss")}
            onClick={onDismiss}
          />
        )}
      </div>
      {menu}
      <div className="flex items-center justify-end gap-2">{children}</div>
    </Surface>
  )
}
