import { useMemo, type ReactNode } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { toast, useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { AttachmentAcceptsAnyFileProvider } from "../../talk/attachments/index.ts"
import {
  ChatInput,
  getNewSessionDraftName,
  useChatDraft,
  useChatInput,
  useOfflineNotification,
  type ChatInputRecord
} from "../../talk/composer/index.ts"
import {
  PlacementControl,
  PlacementLinkDialog,
  useSessionPlacementSelector,
  useComposerConfig
} from "../project-setup/index.ts"
import { getOptimisticSessionId } from "../session-records/index.ts"
import { useCodeConnection } from "../session/index.ts"
import { CodeSlashMenu } from "./CodeSlashMenu.tsx"
import { getCodeComposerSettings } from "./composerSettings.ts"
import { getSessionDraftName } from "./draftNames.ts"
import { useDraftOwner } from "./draftOwners.ts"
import { ApprovalPolicyControl } from "./model-controls/ApprovalPolicyControl.tsx"
import { ComposerModelControls } from "./model-controls/ComposerModelControls.tsx"
import { toNewWork } from "./new-session/toNewWork.ts"
import { isLeftFor, onFailedStart } from "./new-session/unmadeSessions.ts"
import { useBeginSession } from "./new-session/useBeginSession.ts"
import { useNewSessionGoal } from "./new-session/useNewSessionGoal.tsx"
import { useNewSessionModel } from "./new-session/useNewSessionModel.ts"
import { useUnfinishedStart } from "./new-session/useUnfinishedStart.ts"
import { useRecoveredDrafts } from "./set-aside/useRecoveredDrafts.ts"
import {
  getMessageKeyOf,
  useCodeFiles,
  useFilesAtPlace,
  useSendFilesAgain
} from "./useCodeFiles.ts"
import { useReadMessage } from "./useReadMessage.ts"
import { useTurnIdempotencyKey } from "./useTurnIdempotencyKey.ts"

export interface NewSessionComposerProps {
  /** Where the session will be. */
  readonly projectId: string
  /** The project whose own page this is. Null on the home, whose draft goes along to any project. */
  readonly draftProjectId: string | null
  readonly agentName?: string | undefined
  readonly placeholder?: string
  /** At the start of the bar, such as the choice of the project. */
  readonly tools?: ReactNode
  /** Lists that open in the text. */
  readonly children?: ReactNode
  /** Takes what is not for a new session. Null: it is for one. */
  readonly sendElsewhere?: (record: ChatInputRecord) => boolean | Promise<boolean> | null
  /** False keeps the message in the composer. Whoever says so has told why. */
  readonly onSubmitAttempt?: (record: ChatInputRecord) => boolean
  /** The session can be shown, under an id of this page. */
  readonly onStart: (session: CodeSession) => void
  /** The service has made it, under its own id. */
  readonly onCreated: (session: CodeSession, startedAs: CodeSession) => void
  /** It was not made, and its message is a draft again. Gives true when it has told why. */
  readonly onFailed?: (startedAs: CodeSession, error: unknown) => unknown
  /** The chosen place has made this the project. Without it, only places that are ready are offered. */
  readonly onProjectLinked?: (projectId: string) => void
}

/** Where a new session begins. It stands inside a `ChatInputProvider`. */
export const NewSessionComposer = (props: NewSessionComposerProps) => (
  <AttachmentAcceptsAnyFileProvider value>
    <NewSessionChatInput {...props} />
  </AttachmentAcceptsAnyFileProvider>
)

const unmadeSessions = getSessionDraftName(getOptimisticSessionId(""))
const canUseFileUpload = true

function NewSessionChatInput({
  projectId,
  draftProjectId,
  agentName,
  placeholder,
  tools,
  children,
  sendElsewhere,
  onSubmitAttempt,
  onStart,
  onCreated,
  onFailed,
  onProjectLinked
}: NewSessionComposerProps) {
  const t = useTranslations("Code.composer")
  const input = useChatInput()
  const key = useTurnIdempotencyKey()
  const draftName = getNewSessionDraftName(draftProjectId)
  const draft = useChatDraft({ chatId: draftName, owner: useDraftOwner(draftName) })

  const start = useUnfinishedStart(draftProjectId)
  // What was written in a session that was not made after all.
  useRecoveredDrafts(
    unmadeSessions,
    input,
    (key) => !start.wasAsked(key) && isLeftFor(key, draftName),
    onFailedStart
  )
  const begin = useBeginSession({
    draftName,
    draftProjectId,
    canUseFileUpload,
    start,
    onStart,
    onCreated,
    onFailed
  })

  const [config, changeConfig] = useComposerConfig()
  const settingsOfPlace = { projectId, config, onConfigChange: changeConfig }
  const { placement, flow, choosePlacement, ...offered } = useSessionPlacementSelector({
    ...settingsOfPlace,
    requiresAgents: agentName !== undefined,
    ...(onProjectLinked && {
      onCloudProjectLinked: onProjectLinked,
      onDerivedProject: onProjectLinked
    })
  })
  const { hostKind } = placement
  const model = useNewSessionModel({
    ...settingsOfPlace,
    hostKind,
    isInWorktree: placement.worktree
  })
  const readMessage = useReadMessage({ hostKind, canUseFileUpload, skillAccess: "allowed" })
  const files = useCodeFiles(input, {
    getTarget: () => ({
      type: "new_session",
      projectId,
      hostKind,
      agentName,
      ensureSessionIdempotencyKey: () =>
        getMessageKeyOf(input.current?.getValues().files ?? []) ?? key.ensure()
    }),
    ensureMessageKey: key.ensure,
    telemetryContext: { projectId },
    canUseFileUpload
  })

  useFilesAtPlace(input, hostKind)
  const sendFilesAgain = useSendFilesAgain(input)

  const newGoal = useNewSessionGoal(draftName)
  const submit = useSivoStableCallback((record: ChatInputRecord): boolean | Promise<boolean> => {
    const sent = sendElsewhere?.(record) ?? null
    if (sent !== null) return sent
    if (offered.pendingPlacement) {
      toast.info(t("placement.pending"))
      return false
    }
    if (onSubmitAttempt && !onSubmitAttempt(record)) return false
    const goal = newGoal.read(record)
    if (goal === "asked") return false
    const payload = readMessage(record)
    if (!payload) return false
    const work = toNewWork({
      projectId,
      hostKind,
      agentName,
      config: model.sessionConfig,
      content: payload.content,
      toolsets: payload.toolsets,
      goal,
      isInWorktree: placement.worktree
    })
    const known = start.findKey(work)
    // The files wait for a session of this name.
    const ofFiles = getMessageKeyOf(record.files)
    if (known === undefined && ofFiles !== undefined && start.wasAsked(ofFiles)) {
      // That one may have begun with other words.
      sendFilesAgain((file) => getMessageKeyOf([file]) === ofFiles)
      toast.info(t("files_uploading"))
      return false
    }
    const idempotencyKey = known ?? ofFiles ?? key.ensure()
    key.reset()
    return begin({ ...work, idempotencyKey }, record)
  })
  const settings = useMemo(
    () =>
      getCodeComposerSettings({ hostKind, commands: newGoal.commands.access, canUseFileUpload }),
    [hostKind, newGoal.commands.access]
  )
  const offline = useOfflineNotification(useCodeConnection({ needsService: hostKind !== "local" }))
  const takeFocusBack = useSivoStableCallback((event: Event) => {
    event.preventDefault()
    input.current?.focus()
  })
  const composer = (
    <ChatInput
      {...files}
      ref={input}
      hasAutoFocus
      isPlainText
      draft={draft}
      settings={settings}
      placeholder={placeholder ?? t("placeholder_new")}
      notifications={offline ? [offline] : []}
      tools={
        <>
          {tools}
          <PlacementControl
            {...offered}
            value={placement}
            onChange={choosePlacement}
            onCloseAutoFocus={takeFocusBack}
          />
          {model.approvalPolicy !== undefined && model.policies.length > 1 && (
            <ApprovalPolicyControl
              policies={model.policies}
              value={model.approvalPolicy}
              onChange={model.chooseApprovalPolicy}
              onCloseAutoFocus={takeFocusBack}
            />
          )}
        </>
      }
      controls={
        <ComposerModelControls
          selection={model.selection}
          telemetryContext={{ projectId }}
          onCloseAutoFocus={takeFocusBack}
        />
      }
      onSubmit={submit}
    >
      <CodeSlashMenu hostKind={hostKind} projectId={projectId} commands={newGoal.commands} />
      {children}
    </ChatInput>
  )
  return (
    <>
      {composer}
      {newGoal.dialog}
      <PlacementLinkDialog flow={flow} />
    </>
  )
}
