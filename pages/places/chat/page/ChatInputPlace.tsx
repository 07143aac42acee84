/*
 * Joins the composer with the conversation it writes to. Settings, draft, files and first values
 * are gathered here and handed to one memoized ChatInput. A submitted record goes to a waiting
 * question if there is one; otherwise it passes through the canvas save, has its comments moved
 * and its settings filtered, and is appended to the conversation. Small components inside the
 * composer, chosen by product, chat and project, restore or remember its state.
 */
import { useMatch } from "@tanstack/react-router"
import { useEffect, useMemo, useRef, useState } from "react"
import { PRODUCT_TYPES, VISIBILITIES, type ProductType } from "#shared/records/chat/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { onNewChatStarted } from "../../../parts/chat-lists/index.ts"
import type { AnswerTaker } from "../../../talk/asking/index.ts"
import { useComposerFiles, useFileDrops } from "../../../talk/attachments/index.ts"
import {
  getPromptHistory,
  useChatDraft,
  coerceSubmitPayloadByMode,
  ChatInput,
  useChatInput,
  FORM_DEFAULT_VALUES,
  type ChatInputRecord,
  ModelControls,
  ChatInputSettingsMenu,
  makeOmitDisabledSettings,
  SlashCommandMenu,
  getAvailableToolsAsRecord,
  isSettingWrite,
  type ChatInputSettings,
  useChatInputSettings
} from "../../../talk/composer/index.ts"
import {
  useChat,
  useCanvasSaveBeforeSend,
  convertChatInputToSubmitPayload,
  useStopAnswer
} from "../../../talk/conversation/index.ts"
import {
  useAreFoldersOffered,
  useFoldersSetting,
  useLocalFolderIntro
} from "../../../talk/local-folders/index.ts"
import {
  CanvasesInComposer,
  useCanvaContext,
  useFlushCanvaBeforeChat
} from "../../../talk/open-canvas/index.ts"
import { PendingInteraction, useIsAsked } from "../../../talk/thread/index.ts"
import {
  VoiceConversationButton,
  VoiceConversationCard,
  VoiceConversationProvider
} from "../../../talk/voice/index.ts"
import { CommentedDocuments } from "../composer/CommentedDocuments.tsx"
import { useSaveIntegrations } from "../composer/useSaveIntegrations.ts"
import { WorkPrewarm } from "../composer/WorkPrewarm.tsx"
import { RememberWorkLanding } from "../new-chat/RememberWorkLanding.tsx"
import { StartByLink } from "../new-chat/StartByLink.tsx"
import { useHandedOffPrompt } from "../new-chat/useHandedOffPrompt.ts"
import { RememberWorkModel } from "../new-chat/work-model/RememberWorkModel.tsx"
import { OpenProjectChat } from "../projects/OpenProjectChat.tsx"
import { readProjectInputValues } from "../projects/settings/projectInputValues.ts"
import { RememberProjectSettings } from "../projects/settings/RememberProjectSettings.tsx"
import { GoOnWithAgent } from "./GoOnWithAgent.tsx"
import { GoOnWithConnectors } from "./GoOnWithConnectors.tsx"

export interface ChatInputPlaceProps {
  /**
   * Also decides what the composer leaves out: such a chat's draft gets no name, and its menus are
   * given the incognito visibility.
   */
  readonly isTemporary: boolean
  /** Of the project in which a new chat will be. */
  readonly projectId?: string
}

/** The chat's composer. */
export function ChatInputPlace({ isTemporary, projectId }: ChatInputPlaceProps) {
  const { chatId, conversation, productType, requestId, ...state } = useChat()
  const { isGenerating, isStopping } = state
  const pagePath = useMatch({ strict: false, select: ({ pathname }) => pathname })
  // Nothing of a temporary chat may stay on the disk.
  const draftName = isTemporary ? null : conversation.draftName
  const draft = useChatDraft({ chatId: draftName, owner: conversation })
  const offered = useChatInputSettings({ productType, isTemporary, hasAttachmentUploader: true })
  const folders = useFoldersSetting(useAreFoldersOffered())
  // Keeps its identity while both parts do. The composer's memo depends on it, and a fresh object
  // on each drawing would undo that memo.
  const settings = useMemo(() => ({ ...offered, folders }), [offered, folders])
  const notifications = useLocalFolderIntro(isSettingWrite(folders))
  const defaultValues = useFirstValues(isTemporary, projectId)
  const input = useChatInput()
  const files = useComposerFiles(input, { productType })
  const saveIntegrations = useSaveIntegrations({ chatId, isTemporary, input })
  const stop = useStopAnswer(conversation)
  // Fixed at the first drawing. A new chat that gets its id while this stays mounted remains false
  // here, so GoOnWithAgent does not appear in the middle of it.
  const [isEarlierChat] = useState(chatId !== null)
  // Dropped files are taken only where the file setting can be changed; otherwise the handler is
  // null.
  useFileDrops(isSettingWrite(settings.fileUpload) ? files.onFiles : null)
  // Whatever was pressed to ask for an answer, the next thing to do is to write.
  useEffect(() => {
    // Runs again with each new request id, and does nothing before the first.
    if (requestId !== null) input.current?.focus()
  }, [input, requestId])
  // What onNewChatStarted returns serves as the effect's cleanup.
  useEffect(() => onNewChatStarted(() => input.current?.focus()), [input])
  const chatVisibility = isTemporary ? VISIBILITIES.INCOGNITO : VISIBILITIES.PRIVATE
  const t = useTranslations("Chat.user_questions")
  // Stays undefined when no question is open, and the prop is then left out altogether.
  const placeholder = useIsAsked() ? t("placeholder") : undefined
  // Shared with PendingInteraction, which is given this ref; submit looks into it first.
  const taker = useRef<AnswerTaker>(null)
  const { followSave } = useCanvaContext()
  const { sendMessageAfterCanvasSave } = useCanvasSaveBeforeSend(useFlushCanvaBeforeChat())
  // Gives false when nothing is sent to the conversation, either because a question took over or
  // because an answer is still being generated.
  const submit = useSivoStableCallback((record: ChatInputRecord): boolean | Promise<boolean> => {
    // Must come before the check for a running answer, or a question asked during that answer
    // could not be taken from the composer.
    if (taker.current) {
      taker.current.take()
      return false
    }
    if (isGenerating) return false
    const hasPastedText = record.recordedEvents.pastedTextLengths.length > 0
    // Asks the conversation itself at the time of the call. The isGenerating above belongs to one
    // drawing and may be out of date once a save has taken a while.
    const isBlocked = () => conversation.getState().isGenerating
    // Called before the save is requested; the function it returns is applied to the review
    // comments only when the message is sent.
    const moveComments = followSave()
    // The order matters: comments are moved first, then the settings are filtered, and the payload
    // is built from the result. It uses the record passed to it, not the one first submitted.
    const send = (written: ChatInputRecord) => {
      const saved = { ...written, reviewComments: moveComments(written.reviewComments) }
      const data = withSettings(saved, { productType, settings })
      const payload = convertChatInputToSubmitPayload(data, { productType })
      return conversation.append(payload, hasPastedText)
    }
    return sendMessageAfterCanvasSave(isBlocked, send, record)
  })
  // Only the plain start of work counts: a project, a temporary chat or an existing id each rule
  // it out. RememberWorkModel below asks less, just for work without an id.
  const isWorkLanding =
    productType === PRODUCT_TYPES.WORK && chatId === null && projectId === undefined && !isTemporary
  // It is not drawn again with each piece of an answer.
  const composer = useMemo(
    () => (
      <ChatInput
        {...files}
        ref={input}
        hasAutoFocus
        draft={draft}
        settings={settings}
        getPromptHistory={() => getPromptHistory(conversation.messages)}
        tools={<ChatInputSettingsMenu productType={productType} chatVisibility={chatVisibility} />}
        controls={
          <>
            <ModelControls productType={productType} />
            <VoiceConversationButton />
          </>
        }
        defaultValues={defaultValues}
        saveIntegrations={saveIntegrations}
        notifications={notifications}
        isGenerating={isGenerating}
        isStopping={isStopping}
        onStopGenerating={stop}
        {...(placeholder !== undefined && { placeholder })}
        onSubmit={submit}
      >
        <CanvasesInComposer />
        <SlashCommandMenu productType={productType} chatVisibility={chatVisibility} />
        {productType === PRODUCT_TYPES.WORK && chatId === null && <RememberWorkModel />}
        {isWorkLanding && <RememberWorkLanding />}
        {productType === PRODUCT_TYPES.WORK && <WorkPrewarm chatId={chatId} />}
        {chatId === null && <StartByLink pagePath={pagePath} />}
        {isEarlierChat && <GoOnWithAgent />}
        {isSettingWrite(settings.connectors) && <GoOnWithConnectors />}
        {projectId !== undefined && <RememberProjectSettings projectId={projectId} />}
      </ChatInput>
    ),
    [
      chatId,
      conversation,
      draft,
      files,
      input,
      isEarlierChat,
      isGenerating,
      isStopping,
      isWorkLanding,
      notifications,
      pagePath,
      chatVisibility,
      productType,
      projectId,
      defaultValues,
      placeholder,
      saveIntegrations,
      settings,
      stop,
      submit
    ]
  )
  // These parts stand outside the memo, so they can be drawn again while the composer element
  // stays the same.
  return (
    <VoiceConversationProvider>
      <PendingInteraction isTemporary={isTemporary} taker={taker} />
      <VoiceConversationCard />
      {projectId !== undefined && (
        <OpenProjectChat projectId={projectId} productType={productType} />
      )}
      <CommentedDocuments>{composer}</CommentedDocuments>
    </VoiceConversationProvider>
  )
}

/** Only what the composer shows and its place can send. Tools are on until somebody switches them off. */
function withSettings(
  record: ChatInputRecord,
  place: { readonly productType: ProductType; readonly settings: ChatInputSettings }
): ChatInputRecord {
  const { tools } = place.settings
  // Tools that cannot be changed here offer nothing, so no defaults are added for them.
  const available = isSettingWrite(tools) ? getAvailableToolsAsRecord(tools.details) : {}
  const { libraries, project, agent, connectors, workflow } = FORM_DEFAULT_VALUES
  // The record's own tools are spread last and win. With a and b on by default and b switched off
  // in the record, the result is a on and b off.
  const shown = makeOmitDisabledSettings(place.settings)({
    ...record,
    tools: { ...available, ...record.tools }
  })
  const nothing = { libraries, project, agent, connectors, workflow, tools: {} }
  // The order of the spreads does the work: the defaults overwrite the record, then the shown
  // settings overwrite the defaults. A connector choice that is missing from the shown settings
  // thus ends at its default, even if the record still carried one.
  return coerceSubmitPayloadByMode({ ...record, ...nothing, ...shown }, place)
}

/** What the composer begins with: the project's settings, or what was written before a temporary chat. */
function useFirstValues(isTemporary: boolean, projectId?: string): Partial<ChatInputRecord> {
  const message = useHandedOffPrompt(isTemporary)
  // A project's settings win, and a handed-off message is then not used. The memo keeps the object
  // the same between drawings, as the composer depends on it.
  return useMemo(() => {
    if (projectId !== undefined) return readProjectInputValues(projectId)
    return message ? { message } : {}
  }, [message, projectId])
}
