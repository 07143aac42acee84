/*
 * Connects the composer to the chat it belongs to: its draft, settings, files, first values and
 * the sending of what was written. A submit goes to a pending question if one is waiting;
 * otherwise the record passes through `withSettings`, is converted to a payload and is appended to
 * the conversation. The composer element is memoised, so whatever its props read must either be in
 * the list of dependencies or be reached through a ref.
 */
import { useEffect, useMemo, useRef, useState } from "react"
import { PRODUCT_TYPES, VISIBILITIES, type ProductType } from "#shared/chat/index.ts"
import { onNewChatStarted } from "../../chat-lists/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { getPromptHistory } from "../composer/drafts/getPromptHistory.ts"
import { useChatDraft } from "../composer/drafts/useChatDraft.ts"
import { useSaveIntegrations } from "../composer/container/useSaveIntegrations.ts"
import { WorkPrewarm } from "../composer/container/WorkPrewarm.tsx"
import { coerceSubmitPayloadByMode } from "../composer/form/coerceSubmitPayloadByMode.ts"
import { ChatInput } from "../composer/form/ChatInput.tsx"
import { useChatInput } from "../composer/form/ChatInputProvider.tsx"
import {
  FORM_DEFAULT_VALUES,
  type ChatInputRecord
} from "../composer/input-data/ChatInputRecord.ts"
import { ModelControls } from "../composer/model-controls/ModelControls.tsx"
import { ChatInputSettingsMenu } from "../composer/menus/ChatInputSettingsMenu.tsx"
import { makeOmitDisabledSettings } from "../composer/menus/makeOmitDisabledSettings.ts"
import { SlashCommandMenu } from "../composer/menus/SlashCommandMenu.tsx"
import {
  getAvailableToolsAsRecord,
  isSettingWrite,
  type ChatInputSettings
} from "../composer/settings/ChatInputSettings.ts"
import { useChatInputSettings } from "../composer/settings/useChatInputSettings.ts"
import { useChat } from "../conversation/container/ChatContext.ts"
import { convertChatInputToSubmitPayload } from "../conversation/sending/convertChatInputToSubmitPayload.ts"
import { readProjectInputValues } from "../projects/settings/projectInputValues.ts"
import { RememberProjectSettings } from "../projects/settings/RememberProjectSettings.tsx"
import { PendingInteraction, useIsAsked } from "../interactions/PendingInteraction.tsx"
import type { AnswerTaker } from "../user-questions/PendingQuestions.tsx"
import {
  getTemporaryChatPromptHandoff,
  setTemporaryChatPromptHandoff
} from "../new-chat/temporaryChatPromptHandoff.ts"
import { useComposerFiles } from "../files/intake/useComposerFiles.ts"
import { useFileDrops } from "../files/intake/useFileDrops.ts"
import { StartByLink } from "../new-chat/StartByLink.tsx"
import { RememberWorkModel } from "../new-chat/work-model/RememberWorkModel.tsx"
import { GoOnWithAgent } from "./GoOnWithAgent.tsx"
import { GoOnWithConnectors } from "./GoOnWithConnectors.tsx"

export interface ChatInputPlaceProps {
  /**
   * Decides three things: the chat is incognito, no draft is kept under an id, and a prompt handed
   * over from before is taken in.
   */
  readonly isTemporary: boolean
  /** Of the project in which a new chat will be. */
  readonly projectId?: string
}

/** The chat's composer. */
export function ChatInputPlace({ isTemporary, projectId }: ChatInputPlaceProps) {
  const { chatId, conversation, productType, requestId, ...state } = useChat()
  const { isGenerating, isStopping } = state
  // Nothing of a temporary chat may stay on the disk.
  const newChatId = `new ${projectId ?? productType}`
  // Chat "c1" uses "c1", and a new chat in project "p1" uses "new p1". Without a project the
  // product type stands in, so unsent texts of different places do not mix.
  const draftId = isTemporary ? null : (chatId ?? newChatId)
  const draft = useChatDraft({ chatId: draftId, outbox: conversation })
  const settings = useChatInputSettings({ productType, isTemporary, hasAttachmentUploader: true })
  const defaultValues = useFirstValues(isTemporary, projectId)
  const input = useChatInput()
  const files = useComposerFiles(input, { productType })
  const saveIntegrations = useSaveIntegrations({ chatId, isTemporary, input })
  // Keeps the answer from the first render. A new chat that receives its id while it is open
  // therefore does not turn into an earlier one.
  const [isEarlierChat] = useState(chatId !== null)
  // Passes `null` when the settings do not let files be added, so that no handler takes what is
  // dropped.
  useFileDrops(isSettingWrite(settings.fileUpload) ? files.onFiles : null)
  // Whatever was pressed to ask for an answer, the next thing to do is to write.
  useEffect(() => {
    // A `null` means that no request has been made, so merely opening the chat does not take this
    // path to the focus.
    if (requestId !== null) input.current?.focus()
  }, [input, requestId])
  // The result of `onNewChatStarted` is returned as the effect's cleanup.
  useEffect(() => onNewChatStarted(() => input.current?.focus()), [input])
  const chatVisibility = isTemporary ? VISIBILITIES.INCOGNITO : VISIBILITIES.PRIVATE
  const t = useTranslations("Chat.user_questions")
  // Only set while a question waits for the user. Otherwise the prop is left out altogether and
  // the composer keeps its own placeholder.
  const placeholder = useIsAsked() ? t("placeholder") : undefined
  // Shared with `PendingInteraction`, which receives it below. Being a ref, it is read at the
  // moment of sending, so the composer need not be drawn again when a question comes or goes.
  const taker = useRef<AnswerTaker>(null)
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
        controls={<ModelControls productType={productType} />}
        defaultValues={defaultValues}
        saveIntegrations={saveIntegrations}
        isGenerating={isGenerating}
        isStopping={isStopping}
        onStopGenerating={() => void conversation.stop()}
        {...(placeholder !== undefined && { placeholder })}
        onSubmit={(record) => {
          // Checked before `isGenerating`, so a question can be answered while the answer is still
          // being made. The `false` means that nothing was appended to the conversation.
          if (taker.current) {
            taker.current.take()
            return false
          }
          // While an answer is being generated this gives `false` and appends nothing. The second
          // argument to `append` tells whether any text was pasted.
          return (
            !isGenerating &&
            conversation.append(
              convertChatInputToSubmitPayload(withSettings(record, { productType, settings }), {
                productType
              }),
              record.recordedEvents.pastedTextLengths.length > 0
            )
          )
        }}
      >
        <SlashCommandMenu productType={productType} chatVisibility={chatVisibility} />
        {productType === PRODUCT_TYPES.WORK && chatId === null && <RememberWorkModel />}
        {productType === PRODUCT_TYPES.WORK && <WorkPrewarm chatId={chatId} />}
        {chatId === null && <StartByLink />}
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
      chatVisibility,
      productType,
      projectId,
      defaultValues,
      placeholder,
      saveIntegrations,
      settings
    ]
  )
  // The pending question stands outside the memoised composer, so either can be drawn again
  // without the other.
  return (
    <>
      <PendingInteraction isTemporary={isTemporary} taker={taker} />
      {composer}
    </>
  )
}

/** Only what the composer shows and its place can send. Tools are on until somebody switches them off. */
function withSettings(
  record: ChatInputRecord,
  place: { readonly productType: ProductType; readonly settings: ChatInputSettings }
): ChatInputRecord {
  const { tools } = place.settings
  // With tools a and b available and b switched off in the record, the merge below gives a on and
  // b off, because the record is spread last. If tools cannot be set here, none are added.
  const available = isSettingWrite(tools) ? getAvailableToolsAsRecord(tools.details) : {}
  const { libraries, project, agent, connectors, workflow } = FORM_DEFAULT_VALUES
  const shown = makeOmitDisabledSettings(place.settings)({
    ...record,
    tools: { ...available, ...record.tools }
  })
  // Goes between the record and `shown`, and the order matters. A setting that this place does not
  // show is absent from `shown`; without these defaults the record's own value would come through
  // and be sent. A project in the record thus falls back to the default where projects are not
  // shown.
  const nothing = { libraries, project, agent, connectors, workflow, tools: {} }
  return coerceSubmitPayloadByMode({ ...record, ...nothing, ...shown }, place)
}

/** What the composer begins with: the project's settings, or what was written before a temporary chat. */
function useFirstValues(isTemporary: boolean, projectId?: string): Partial<ChatInputRecord> {
  // Read once and kept in state, since the effect below clears the handed-over prompt. Clearing it
  // only after the render means that a repeated call of this function still finds it.
  const [message] = useState(() => (isTemporary ? getTemporaryChatPromptHandoff() : null))
  useEffect(() => {
    if (message) setTemporaryChatPromptHandoff(null)
  }, [message])
  // Must return the same object from one render to the next, because the composer's memo depends
  // on it. A project's settings win over a handed-over prompt, and with neither the composer gets
  // no first values from here.
  return useMemo(() => {
    if (projectId !== undefined) return readProjectInputValues(projectId)
    return message ? { message } : {}
  }, [message, projectId])
}
