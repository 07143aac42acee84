/*
 * Shows a handed-over draft in a chat input and makes a cloud session of it when the user submits.
 * Each change of the field goes to HandoffProgress, which decides which of its two drafts is being
 * written. Submitting stores the message first and calls the service after that. Success passes
 * the remaining draft to the session, while failure joins the sent message with what was written
 * since. The composer may be gone by the time the answer comes, so both outcomes ask whether the
 * field still exists.
 */
import { useEffect, useMemo, useRef } from "react"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import {
  getCodeComposerSettings,
  ApprovalPolicyControl,
  ComposerModelControls,
  createSession,
  useNewSessionModel,
  useReadMessage
} from "../../../coding/composer/index.ts"
import { useComposerConfig } from "../../../coding/project-setup/index.ts"
import { useCodeTRPC } from "../../../service/code-procedures/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import {
  ChatInput,
  joinMessages,
  type ChatInputHandle,
  type ChatInputRecord
} from "../../../talk/composer/index.ts"
import { handoffHref } from "./handoffHref.ts"
import { getEditableDraft, type HandoffProgress } from "./HandoffProgress.ts"

/** Whoever hands something over knows no folder of this machine. */
const hostKind = "cloud-sandbox"
const canUseFileUpload = false

interface HandoffComposerProps {
  /** Names the session, so that it is made once. */
  readonly id: string
  readonly project: Project
  readonly progress: HandoffProgress
  /** Only while this is shown: whoever has gone elsewhere stays there. */
  readonly onCreated: (session: CodeSession) => void
}

/** Holds what was handed over. Only the user sends it. */
export function HandoffComposer({ id, project, progress, onCreated }: HandoffComposerProps) {
  const t = useTranslations("Code.handoff")
  const procedures = useCodeTRPC()
  const { push } = useAppNavigationActions()
  const input = useRef<ChatInputHandle>(null)
  const [config, onConfigChange] = useComposerConfig()
  const projectId = project.id
  const model = useNewSessionModel({ projectId, hostKind, config, onConfigChange })
  const readMessage = useReadMessage({ hostKind, canUseFileUpload, skillAccess: "allowed" })
  const settings = useMemo(
    () => getCodeComposerSettings({ hostKind, canUseFileUpload, commands: "hidden" }),
    []
  )

  // Keeps the stored draft in step with the field. On cleanup `finish` has to run before `stop`,
  // because reading the values brings the last letters to the listener, which must still be there.
  useEffect(() => {
    const composer = input.current
    const stop = composer?.onContentChange(({ message }) => {
      const { handoff, isSubmitting } = progress.getState()
      if (!handoff) return
      // Only the message is replaced, so connectors, files and annotations stay. The draft that is
      // named can't be null: "submittedDraft" is chosen only where there is one.
      progress.setDraft({ ...handoff[getEditableDraft(handoff, isSubmitting)]!, message })
    })
    // The last letters are not in the form yet.
    const finish = () => void composer?.getValues()
    addEventListener("pagehide", finish)
    return () => {
      finish()
      removeEventListener("pagehide", finish)
      stop?.()
    }
  }, [progress])

  const submit = useSivoStableCallback((record: ChatInputRecord): boolean | Promise<boolean> => {
    if (progress.getState().isSubmitting) {
      toast.info(t("on_its_way"))
      return false
    }
    const payload = readMessage(record)
    // Nothing is sent unless the message could be read and has been stored. Otherwise a failure or
    // a reload could lose it.
    if (!payload || !progress.submit([...record.message])) return false
    const toolsets = [...(progress.getState().handoff?.toolsets ?? []), ...payload.toolsets]
    // The handoff's id is the idempotency key, so sending again after a failure names the same
    // session and does not ask for another.
    const { created } = createSession(procedures, {
      projectId,
      hostKind,
      idempotencyKey: id,
      content: payload.content,
      config: model.sessionConfig,
      ...(toolsets.length > 0 && { toolsets })
    })
    // The promise resolves to false on failure and does not reject, so the input learns of both
    // outcomes from the value.
    return created.then(
      (session) => {
        // The last letters are not in the draft yet.
        const isShown = input.current?.getValues() !== undefined
        // Comes after the field was read, so the last letters are in the draft that the session
        // receives, and before `onCreated`, which may leave this page.
        progress.sessionCreated(session.id)
        if (isShown) onCreated(session)
        return true
      },
      (error: unknown) => {
        logFailure("A session could not be started from a handoff", { error })
        // What was written meanwhile stands behind the message again, and in one place only.
        const { draft } = progress.getState().handoff ?? {}
        // Read while the submission still counts as running, so letters that arrive now go to
        // `draft` and not into the sent message. Without a field the stored draft serves.
        const later = input.current?.getValues().message ?? draft?.message ?? []
        progress.creationFailed({ message: [...joinMessages(record.message, later)] })
        // With "Fix it." sent and "Soon." written since, the submitted draft now holds both.
        // `draft` is emptied, or "Soon." would be handed to the session a second time.
        if (draft) progress.update({ draft: { ...draft, message: [] } })
        // Whoever has gone elsewhere can't see the field, so that message carries a way back to
        // it.
        if (input.current) toast.error(t("not_created"))
        else {
          toast.error({
            title: t("not_created_elsewhere"),
            actions: [{ children: t("open"), onClick: () => push(handoffHref(id)) }]
          })
        }
        return false
      }
    )
  })
  // Closing a control's menu would put the focus elsewhere; this returns it to the text.
  const takeFocusBack = useSivoStableCallback((event: Event) => {
    event.preventDefault()
    input.current?.focus()
  })
  const { handoff } = progress.getState()
  return (
    <ChatInput
      ref={input}
      hasAutoFocus
      isPlainText
      defaultValues={handoff ? { message: (handoff.submittedDraft ?? handoff.draft).message } : {}}
      settings={settings}
      tools={
        model.approvalPolicy !== undefined &&
        model.policies.length > 1 && (
          <ApprovalPolicyControl
            policies={model.policies}
            value={model.approvalPolicy}
            onChange={model.chooseApprovalPolicy}
            onCloseAutoFocus={takeFocusBack}
          />
        )
      }
      controls={
        <ComposerModelControls
          selection={model.selection}
          telemetryContext={{ projectId }}
          onCloseAutoFocus={takeFocusBack}
        />
      }
      onSubmit={submit}
    />
  )
}
