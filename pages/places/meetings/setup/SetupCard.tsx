/*
 * The frame shared by the setup cards: an empty state whose title can carry a preview badge.
 */
import type { ReactNode } from "react"
import {
  SivoBadge,
  SivoEmptyStateCard,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface SetupCardProps {
  readonly icon: IconComponent
  readonly title: string
  readonly description: string
  readonly showPreviewBadge: boolean
  readonly children?: ReactNode
}

/**
 * Icon, description and children pass through unchanged in `card`. The title is taken out because
 * the badge has to sit beside it, inside the same element, where both can wrap.
 */
export function SetupCard({ title, showPreviewBadge, ...card }: SetupCardProps) {
  const t = useTranslations("Meetings.setup")
  return (
    <SivoEmptyStateCard
      {...card}
      title={
        <span className="flex flex-wrap items-center justify-center gap-2">
          {title}
          {showPreviewBadge && <SivoBadge>{t("preview")}</SivoBadge>}
        </span>
      }
    />
  )
}
