/*
 * Decides whether a handoff may be shown and supplies the screens that stand in its place when it
 * can't go on. The access check returns its children or falls back to the unavailable screen. That
 * screen, the storage screen and the load screen choose only their texts and, where it is fixed,
 * the error type; the markup is left to one shared message component. That component also reports
 * the failure to telemetry, so rendering one of these screens is what records it.
 */
import { useEffect, useEffectEvent, type ReactNode } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import {
  IconTriangleWarning,
  SivoButton,
  SivoTypographyH1,
  SivoTypographyP
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useHasCodeFeature } from "../../../coding/session-lists/index.ts"
import { useCodeTelemetry } from "../../../service/code-procedures/index.ts"

type HandoffErrorType = "feature_unavailable" | "storage" | "project_load"

interface HandoffProps {
  readonly id: string
  /** Who has asked for it. */
  readonly source: string
}

/** Shows a handoff to those who may take it on. */
export function HandoffAccess({
  children,
  ...handoff
}: HandoffProps & { readonly children: ReactNode }) {
  const canFixWorkflows = useHasCodeFeature("workflow-fix")
  const canCreateSessions = useHasCodeFeature("create-projectless-sessions")
  // The source picks which feature counts: "workflow-fix" needs the feature of that name, and
  // every other source needs projectless sessions. Both hooks run before the choice, since React
  // wants the same hooks in each render.
  const hasAccess = handoff.source === "workflow-fix" ? canFixWorkflows : canCreateSessions
  return hasAccess ? children : <UnavailableHandoff {...handoff} errorType="feature_unavailable" />
}

export function UnavailableHandoff(props: HandoffProps & { readonly errorType: HandoffErrorType }) {
  const t = useTranslations("Code")
  return (
    <HandoffMessage
      {...props}
      title={t("handoff.unavailable_title")}
      body={t("handoff.unavailable_body")}
    />
  )
}

export function HandoffStorageError(props: HandoffProps) {
  const t = useTranslations("Code")
  return (
    <HandoffMessage
      {...props}
      errorType="storage"
      title={t("handoff.storage_error")}
      body={t("handoff.storage_error_body")}
    />
  )
}

export function HandoffLoadError({
  isFetching,
  onRetry,
  ...props
}: HandoffProps & { readonly isFetching: boolean; readonly onRetry: () => void }) {
  const t = useTranslations("Code")
  return (
    <HandoffMessage
      {...props}
      errorType="project_load"
      title={t("handoff.load_error")}
      body={t("handoff.load_error_body")}
    >
      <SivoButton variant="secondary" className="mt-3" isLoading={isFetching} onClick={onRetry}>
        {t("handoff.retry")}
      </SivoButton>
    </HandoffMessage>
  )
}

interface HandoffMessageProps extends HandoffProps {
  readonly errorType: HandoffErrorType
  readonly title: string
  readonly body: string
  /** A way on. */
  readonly children?: ReactNode
}

function HandoffMessage({ id, source, errorType, title, body, children }: HandoffMessageProps) {
  const { trackCodeEvent } = useCodeTelemetry()
  // An effect event reads the current props without making them dependencies of the effect below.
  const tell = useEffectEvent(() =>
    trackCodeEvent(TrackingEventName.OSKA_HANDOFF_FAILED, {
      handoff_id: id,
      source,
      stage: errorType
    })
  )
  // The empty list ties the report to mounting: a retry that only flips isFetching renders again
  // and reports nothing more.
  useEffect(() => {
    tell()
  }, [])
  return (
    <div role="alert" className="flex min-h-0 flex-1 overflow-y-auto px-8 py-10">
      <div className="m-auto flex max-w-100 flex-col items-center gap-1.5 text-center text-balance">
        <IconTriangleWarning aria-hidden size={40} className="icon-accent mb-2 shrink-0" />
        <SivoTypographyH1 className="voice-page text-title-md">{title}</SivoTypographyH1>
        <SivoTypographyP variant="muted">{body}</SivoTypographyP>
        {children}
      </div>
    </div>
  )
}
