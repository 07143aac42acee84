import type { ReactNode } from "react"
import type { RecorderAction } from "#shared/desktop/recording/recorderAPI.ts"
import type { PromptContext } from "#shared/desktop/recording/states.ts"
import { IconDots, IconXmark, SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { PillView } from "./PillStore.ts"
import { PromptLabelIcon } from "./PromptLabelIcon.tsx"
import { Surface } from "./Surface.tsx"

export interface QuestionCardProps {
  readonly view: PillView
  readonly onAction: (action: RecorderAction) => void
}

/** Whether to record, or whether the meeting is over. */
export function QuestionCard({ view, onAction }: QuestionCardProps) {
  if (view.state === "auto_end_confirmation") return <EndQuestion onAction={onAction} />
  const { promptContext, isPromptMenuOpen } = view
  return (
    promptContext && (
      <StartQuestion context={promptContext} isMenuOpen={isPromptMenuOpen} onAction={onAction} />
    )
  )
}

function EndQuestion({ onAction }: Pick<QuestionCardProps, "onAction">) {
  const t = useTranslations("recorder.endQuestion")
  return (
    <Card title={t("title")} detail={t("detail")}>
      <SivoButton size="sm" variant="secondary" onClick={() => onAction("stop")}>
        {t("stop")}
      </SivoButton>
      <SivoButton size="sm" variant="primary" onClick={() => onAction("resume")}>
        {t("resume")}
      </SivoButton>
    </Card>
  )
}

interface StartQuestionProps extends Pick<QuestionCardProps, "onAction"> {
  readonly context: PromptContext
  readonly isMenuOpen: boolean
}

function StartQuestion({ context, isMenuOpen, onAction }: StartQuestionProps) {
  const t = useTranslations("recorder.prompt")
  const tActions = useTranslations("recorder.actions")
  const app = context.trigger === "mic" ? context.appName : null
  const detail = context.meeting?.title || (app === null ? t("untitled") : t("app", { app }))
  return (
    <Card
      title={t("title")}
      detail={detail}
      icon={<PromptLabelIcon context={context} />}
      corner={
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={IconXmark}
          aria-label={tActions("dismiss")}
          title={tActions("dismiss")}
          onClick={() => onAction("dismiss")}
        />
      }
    >
      {app !== null && (
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={IconDots}
          aria-label={tActions("menu")}
          aria-expanded={isMenuOpen}
          title={tActions("menu")}
          onClick={() => onAction("menu")}
        />
      )}
      {app !== null && isMenuOpen ? (
        <SivoButton
          size="sm"
          variant="secondary"
          className="min-w-0"
          onClick={() => onAction("mute_app")}
        >
          <span className="truncate">{tActions("dontAskForApp", { app })}</span>
        </SivoButton>
      ) : (
        <SivoButton size="sm" variant="primary" onClick={() => onAction("start")}>
          {tActions("start")}
        </SivoButton>
      )}
    </Card>
  )
}

interface CardProps {
  readonly title: string
  readonly detail: string
  readonly icon?: ReactNode
  readonly corner?: ReactNode
  readonly children: ReactNode
}

/** Names of meetings come from strangers, and can be of any length. */
function Card({ title, detail, icon, corner, children }: CardProps) {
  return (
    <Surface
      label={title}
      onClick={null}
      className="flex h-full w-full flex-col justify-between rounded-card-md p-2.5 text-ui-sm"
    >
      <div className="flex items-start gap-2">
        {icon && <span className="mt-px shrink-0 text-muted">{icon}</span>}
        <div className="min-w-0 flex-1">
          <div className="truncate font-medium">{title}</div>
          <div className="truncate text-muted" title={detail.slice(0, 500)}>
            {detail.slice(0, 500)}
          </div>
        </div>
        {corner}
      </div>
      <div className="flex items-center justify-end gap-2">{children}</div>
    </Surface>
  )
}
