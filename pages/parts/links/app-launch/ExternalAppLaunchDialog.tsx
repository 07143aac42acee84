/*
 * Reads the pending launch prompt as a snapshot, shows it in a dialog and sends the decision back
 * as a command with the prompt's request id. LaunchPrompt handles reading and answering, while
 * LaunchDecision holds the open state and sees that one prompt gets one answer. A dialog that
 * fails to render answers no, so the request does not stay open.
 */
import { Suspense, useState } from "react"
import type { ExternalAppLaunchPrompt, NavigationRpcs } from "#shared/desktop/navigation/rpc.ts"
import {
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime, useSuspenseSnapshot } from "../../../base/rpc/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { AnswerOnError } from "./AnswerOnError.tsx"

/** Asks before a link starts another program. Stands once in the main view. */
export function ExternalAppLaunchDialog() {
  // This outer boundary catches a failure to read the prompt, when no request id is at hand to
  // answer. While the first snapshot loads, nothing shows.
  return (
    <AnswerOnError>
      <Suspense fallback={null}>
        <LaunchPrompt />
      </Suspense>
    </AnswerOnError>
  )
}

function LaunchPrompt() {
  const runtime = useRpcRuntime<typeof NavigationRpcs>()
  const { value: prompt, stale } = useSuspenseSnapshot(
    runtime,
    "navigation.externalAppLaunchPrompt"
  )
  // A stale prompt is treated like none, which takes an open dialog away without sending an
  // answer.
  if (stale || !prompt) return null
  const { requestId } = prompt
  // Holds the request id of its own render, so a late click cannot answer a newer prompt. A failed
  // command is logged and not repeated, as the dialog has closed by then.
  const answer = (isAllowed: boolean): void => {
    runtime
      .command("navigation.answerExternalAppLaunchPrompt", { requestId, isAllowed })
      .catch((cause: unknown) => logFailure("Main did not hear of an answer", { cause }))
  }
  // The key gives each request a new boundary and a new dialog. Without it, the closed state or
  // the failure of one request would carry over and hide the next.
  return (
    <AnswerOnError key={requestId} onError={() => answer(false)}>
      <LaunchDecision prompt={prompt} onAnswer={answer} />
    </AnswerOnError>
  )
}

export interface LaunchDecisionProps {
  readonly prompt: ExternalAppLaunchPrompt
  readonly onAnswer: (isAllowed: boolean) => void
}

export function LaunchDecision({ prompt, onAnswer }: LaunchDecisionProps) {
  const t = useTranslations("Links.app_launch")
  // The first answer counts, and the dialog does not wait until it has been heard.
  const [isOpen, setIsOpen] = useState(true)
  // Closes before it reports, and once that state has rendered, further calls end at the check.
  const decide = (isAllowed: boolean): void => {
    if (!isOpen) return
    setIsOpen(false)
    onAnswer(isAllowed)
  }
  // A close that the dialog reports itself counts as a refusal; an opening is ignored.
  return (
    <SivoAlertDialog open={isOpen} onOpenChange={(opens) => !opens && decide(false)}>
      <SivoAlertDialogContent>
        <SivoAlertDialogHeader>
          <SivoAlertDialogTitle className="wrap-anywhere">
            {t("title", { application: prompt.application })}
          </SivoAlertDialogTitle>
          <SivoAlertDialogDescription className="wrap-anywhere">
            <LaunchDescription {...prompt} />
          </SivoAlertDialogDescription>
        </SivoAlertDialogHeader>
        <SivoAlertDialogFooter>
          <SivoAlertDialogCancel>{t("cancel")}</SivoAlertDialogCancel>
          <SivoAlertDialogAction
            onClick={(event) => {
              // Closing by itself would count as another answer.
              event.preventDefault()
              decide(true)
            }}
          >
            {t("open")}
          </SivoAlertDialogAction>
        </SivoAlertDialogFooter>
      </SivoAlertDialogContent>
    </SivoAlertDialog>
  )
}

function LaunchDescription({ _tag: kind, source, application, scheme }: ExternalAppLaunchPrompt) {
  const t = useTranslations("ExternalProtocol")
  // The text for a web link names source and application; the other kinds also name the scheme.
  if (kind === "WebLink") return t("confirm_open_web_link", { source, application })
  return t("confirm_launch", { source, application, scheme })
}
