/*
 * Joins one session to the general chat input: hooks supply sending, steering, stopping,
 * compaction, uploads and slash commands, and the input gets them as props or children. A message
 * taken back puts the input into editing, which withholds the draft and turns steering off.
 * Submitting and uploading share one message key and the same wait for a ready session. Until the
 * session has an id that is not the page's own, the approval control is absent and the model
 * controls are disabled.
 */
import { useMemo, useState } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useSivoKeybindingLabel } from "../../base/keybindings/index.ts"
import {
  ChatInput,
  useChatDraft,
  useChatInput,
  useOfflineNotification,
  type EditorContent
} from "../../talk/composer/index.ts"
import { isOptimisticSessionId } from "../session-records/index.ts"
import { useCodeConnection } from "../session/index.ts"
import type { CodeSessionActions } from "../session/index.ts"
import { CodeSlashMenu } from "./CodeSlashMenu.tsx"
import { getSlashCommandsSetting } from "./commands.ts"
import { useCompactAction } from "./compaction/useCompactAction.ts"
import { getCodeComposerSettings } from "./composerSettings.ts"
import { getSessionDraftName } from "./draftNames.ts"
import { useDraftOwner } from "./draftOwners.ts"
import { SessionApprovalPolicy } from "./model-controls/ApprovalPolicyControl.tsx"
import { RunningSessionModelControls } from "./model-controls/RunningSessionModelControls.tsx"
import { UNKNOWN_HOST_KIND } from "./model-controls/sessionConfigReads.ts"
import { useSessionModelSelection } from "./model-controls/useSessionModelSelection.ts"
import type { QueuedMessageEditing } from "./queue/QueuedMessageEditing.ts"
import type { SessionComposerProps } from "./SessionComposer.tsx"
import { useTakenBackMessage } from "./set-aside/useTakenBackMessage.ts"
import { SteerCommandHandler } from "./steering/SteerCommandHandler.tsx"
import { useStopTurn } from "./steering/useStopTurn.ts"
import { useCodeFiles } from "./useCodeFiles.ts"
import { useReadySession } from "./useReadySession.ts"
import { useSessionNotices } from "./useSessionNotices.tsx"
import { useSessionSubmit } from "./useSessionSubmit.ts"
import { useTurnIdempotencyKey } from "./useTurnIdempotencyKey.ts"
import { useWorkCommands } from "./useWorkCommands.ts"

export interface SessionChatInputProps extends SessionComposerProps {
  readonly hostKind: string
  readonly actions: CodeSessionActions
  readonly editing: QueuedMessageEditing
  readonly activeTurn: CodeSessionState["activeTurn"]
  readonly turnQueue: CodeSessionState["turnQueue"]
  readonly contextWindow: CodeSessionState["contextWindow"]
  readonly isSessionReady: boolean
  readonly hasHistory: boolean
  /** What was said in the session, the oldest first. */
  readonly getPromptHistory: () => readonly EditorContent[]
}

/**
 * Constant for the module's lifetime, which is why the memos below can read it without listing it
 * as a dependency.
 */
const canUseFileUpload = true

/** The composer itself, with what it needs to know of its session. */
export function SessionChatInput({
  ref,
  editing,
  rewind = null,
  placeholder,
  contextWindow,
  isSessionReady,
  hasHistory,
  getPromptHistory,
  ...place
}: SessionChatInputProps) {
  const { sessionId, projectId, hostKind, actions, activeTurn, turnQueue } = place
  const t = useTranslations("Code.composer")
  const input = useChatInput()
  // The id can change while this stays mounted, so this turns true in place, without a new mount.
  const isMade = !isOptimisticSessionId(sessionId)
  const isTurnRunning = activeTurn !== undefined
  const whenReady = useReadySession(sessionId)
  const { primary: steerKeys } = useSivoKeybindingLabel(appCommands.steer)
  const messageKey = useTurnIdempotencyKey()
  const draftName = getSessionDraftName(sessionId)
  // State keeps the name of the first render. When the session id changes, the draft's `chatId`
  // follows it, while its owner is still looked up by the name it started with.
  const [firstDraftName] = useState(draftName)
  const draft = useChatDraft({ chatId: draftName, owner: useDraftOwner(firstDraftName) })
  const takenBack = useTakenBackMessage({ ref, sessionId, editing, rewind })
  // Editing sets `draft` to undefined below, so that the text of the message taken back is not
  // handed to the session's own draft.
  const isEditing = takenBack.message !== null

  const canCompact = hostKind === "local"
  // An unknown host is neither local nor cloud: "local" gives `canCompact`, the unknown kind gives
  // false for both, and any other kind gives `isInCloud`. The unknown kind also keeps compaction
  // from counting the session as ready.
  const isInCloud = !canCompact && hostKind !== UNKNOWN_HOST_KIND
  const compaction = useCompactAction({
    sessionId,
    isInCloud,
    state: {
      isTurnRunning,
      isSessionReady: isSessionReady && isMade && hostKind !== UNKNOWN_HOST_KIND,
      turnQueue,
      isEditingMessage: isEditing,
      hasHistory
    }
  })
  const { isStopping, stop } = useStopTurn({ sessionId, activeTurn, actions })
  const work = useWorkCommands(isMade)
  // `submit` gets compaction and the work commands too, so that a command typed out and sent as
  // text can reach the same functions as one picked from the menu.
  const { submit, steer } = useSessionSubmit({
    ...place,
    canUseFileUpload,
    messageKey,
    takenBack,
    whenReady,
    compact: compaction.compact,
    beginWork: work.beginWork
  })
  // The upload target is resolved through `whenReady`, so an upload begun under the page's own id
  // waits for the id that this gives.
  const files = useCodeFiles(input, {
    getTarget: async () => ({ type: "existing_session", sessionId: await whenReady() }),
    ensureMessageKey: messageKey.ensure,
    telemetryContext: { sessionId, projectId },
    canUseFileUpload
  })
  // Spreading false adds nothing, so `compact` is missing from the record on a host that is not
  // local. If `work.canRun` is false there as well, the setting is "hidden"; on a local host
  // `compact` alone is enough for "write".
  const commands = useMemo(
    () =>
      getSlashCommandsSetting(
        { ...(canCompact && { compact: compaction.runCommand }), ...work.run },
        canCompact || work.canRun
      ),
    [compaction.runCommand, work.run, work.canRun, canCompact]
  )
  const settings = useMemo(
    () => getCodeComposerSettings({ hostKind, commands: commands.access, canUseFileUpload }),
    [hostKind, commands]
  )
  const selection = useSessionModelSelection({ sessionId, hostKind })
  // The service connection is needed only for a cloud session. An offline notice goes before the
  // other notices.
  const offline = useOfflineNotification(useCodeConnection({ needsService: isInCloud }))
  const notices = useSessionNotices(takenBack, compaction.isCompacting)
  // Preventing the default keeps the closing menu from putting the focus back on its own trigger,
  // so that it can go to the text field.
  const takeFocusBack = useSivoStableCallback((event: Event) => {
    event.preventDefault()
    input.current?.focus()
  })
  // `leavesModEnterToCommands` and the `enabled` of `SteerCommandHandler` carry the same condition
  // and must change together: the input gives up Mod+Enter exactly while the steer handler is
  // there to take it. During editing neither applies, even if a turn is running.
  return (
    <ChatInput
      {...files}
      ref={input}
      hasAutoFocus
      isPlainText
      draft={isEditing ? undefined : draft}
      settings={settings}
      placeholder={
        placeholder ??
        (isTurnRunning && steerKeys !== null
          ? t("placeholder_running", { keys: steerKeys })
          : t("placeholder"))
      }
      isGenerating={isTurnRunning}
      isStopping={isStopping}
      canSendMeanwhile
      onStopGenerating={stop}
      onEscape={takenBack.cancel}
      leavesModEnterToCommands={isTurnRunning && !isEditing}
      notifications={offline ? [offline, ...notices] : notices}
      tools={
        isMade && (
          <SessionApprovalPolicy
            sessionId={sessionId}
            hostKind={hostKind}
            onCloseAutoFocus={takeFocusBack}
          />
        )
      }
      controls={
        <RunningSessionModelControls
          selection={selection}
          telemetryContext={{ sessionId, projectId }}
          contextWindow={contextWindow}
          compactAction={canCompact ? compaction.action : undefined}
          isDisabled={!isMade}
          onCloseAutoFocus={takeFocusBack}
        />
      }
      getPromptHistory={getPromptHistory}
      onSubmit={submit}
    >
      <CodeSlashMenu
        hostKind={hostKind}
        projectId={projectId}
        sessionId={isMade ? sessionId : undefined}
        commands={commands}
      />
      <SteerCommandHandler enabled={isTurnRunning && !isEditing} handler={steer} />
    </ChatInput>
  )
}
