import type { RecorderAction } from "#shared/desktop/recording/recorderAPI.ts"
import type { PromptContext } from "#shared/desktop/recording/states.ts"
import { IconDots, SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { PromptAnswer } from "./PromptAnswer.tsx"
import { PromptCard } from "./PromptCard.tsx"
import { PromptLabelIcon } from "./PromptLabelIcon.tsx"

export interface MicPromptDockProps {
  readonly context: Extract<PromptContext, { readonly trigger: "mic" }>
  readonly isMenuOpen: boolean
  readonly onAction: (action: RecorderAction) => void
}

/** A program has begun to listen. What its menu offers takes the place of the answer. */
export function MicPromptDock({ context, isMenuOpen, onAction }: MicPromptDockProps) {
  const t = useTranslations("recorder")
  const { appName: app, meeting } = context
  return (
    <PromptCard
      title={t("prompt.title")}
      detail={meeting?.title || t("prompt.app", { app })}
      icon={<PromptLabelIcon context={context} />}
      onDismiss={() => onAction("dismiss")}
    >
      <SivoButton
        variant="ghost"
        size="sm"
        mode="icon-only"
        icon={IconDots}
        aria-label={t("actions.menu")}
        aria-expanded={isMenuOpen}
        title={t("actions.menu")}
        onClick={() => onAction("menu")}
      />
      {isMenuOpen ? (
        <PromptAnswer variant="secondary" onClick={() => onAction("mute_app")}>
          {t("actions.dontAskForApp", { app })}
        </PromptAnswer>
      ) : (
        <PromptAnswer variant="primary" onClick={() => onAction("start")}>
          {t("actions.start")}
        </PromptAnswer>
      )}
    </PromptCard>
  )
}
