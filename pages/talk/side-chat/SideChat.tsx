import { useEffect, useRef, type ReactNode } from "react"
import type { ProductType } from "#shared/records/chat/index.ts"
import type { AnswerTaker } from "../asking/index.ts"
import { useComposerFiles, useFileDrops } from "../attachments/index.ts"
import {
  CHAT_INPUT_SETTINGS,
  ChatInput,
  ChatInputContainer,
  ChatInputProvider,
  getPromptHistory,
  useChatDraft,
  useChatInput,
  type ChatInputNotice,
  type ChatInputRecord,
  type ChatInputSettings
} from "../composer/index.ts"
import {
  ChatContainer,
  convertChatInputToSubmitPayload,
  useChat,
  useStopAnswer
} from "../conversation/index.ts"
import { ReactionPromptProvider } from "../messages/index.ts"
import { ChatThread, PendingInteraction } from "../thread/index.ts"

interface ComposerProps {
  readonly productType: ProductType
  readonly isTemporary?: boolean
  /** The draft is kept under this name. Without one, that of the chat itself. */
  readonly draftName?: string
  /** What is written stays as long as this does. Without one, as long as the chat. */
  readonly draftOwner?: object
  /** What people can't choose here. */
  readonly chosen: Partial<ChatInputRecord>
  readonly notifications?: readonly ChatInputNotice[]
  readonly placeholder: string
  /** Tells whether the key is used up. It is not asked during an answer, which Escape stops. */
  readonly onEscape?: () => boolean
}

export interface SideChatProps extends ComposerProps {
  readonly chatId?: string | undefined
  /** Of a new chat. */
  readonly meetingId?: string
  /** Another one begins a new conversation. */
  readonly newChatName?: string
  /** Grows when the next thing to do is to write here. */
  readonly focusCount: number
  /** Stands right above the composer. */
  readonly aboveComposer?: ReactNode
  /** Stands there until something is asked. */
  readonly children: ReactNode
}

/** A chat beside what it is about. That has chosen what the answers go by: people only write. */
export function SideChat({
  focusCount,
  aboveComposer,
  children,
  chatId,
  meetingId,
  newChatName,
  ...composer
}: SideChatProps) {
  const { productType, isTemporary } = composer
  return (
    <ChatInputProvider>
      <ChatContainer
        productType={productType}
        chatId={chatId}
        {...(isTemporary !== undefined && { isTemporary })}
        {...(meetingId !== undefined && { meetingId })}
        {...(newChatName !== undefined && { newChatName })}
      >
        <ReactionPromptProvider>
          <Conversation>{children}</Conversation>
          <ChatInputContainer className="pb-4">
            {aboveComposer}
            <Composer {...composer} />
          </ChatInputContainer>
        </ReactionPromptProvider>
      </ChatContainer>
      <FocusComposer count={focusCount} />
    </ChatInputProvider>
  )
}

function FocusComposer({ count }: { readonly count: number }) {
  const input = useChatInput()
  useEffect(() => {
    if (count > 0) input.current?.focus()
  }, [input, count])
  return null
}

function Conversation({ children }: { readonly children: ReactNode }) {
  const { chatId, messages } = useChat()
  const isNew = chatId === null && messages.length === 0
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {isNew ? (
        <div className="m-auto flex max-h-full w-full flex-col items-center gap-3 overflow-y-auto px-6 py-4 text-center">
          {children}
        </div>
      ) : (
        <ChatThread hasOwnEnd />
      )}
    </div>
  )
}

const hidden = { access: "hidden" } as const

const settings: ChatInputSettings = {
  ...CHAT_INPUT_SETTINGS,
  agents: { ...hidden, sources: [] },
  connectors: hidden,
  knowledge: hidden,
  skills: { ...hidden, allowedSources: [] },
  plugins: hidden
}

function Composer({
  productType,
  isTemporary = false,
  draftName,
  draftOwner,
  chosen,
  notifications,
  placeholder,
  onEscape
}: ComposerProps) {
  const { conversation, requestId, isGenerating, isStopping } = useChat()
  const draft = useChatDraft({
    chatId: draftName ?? conversation.draftName,
    owner: draftOwner ?? conversation
  })
  const input = useChatInput()
  const files = useComposerFiles(input, { productType })
  const stop = useStopAnswer(conversation)
  useFileDrops(files.onFiles)
  useEffect(() => {
    if (requestId !== null) input.current?.focus()
  }, [input, requestId])
  const taker = useRef<AnswerTaker>(null)
  return (
    <>
      <PendingInteraction isTemporary={isTemporary} taker={taker} />
      <ChatInput
        {...files}
        ref={input}
        draft={draft}
        settings={settings}
        {...(notifications && { notifications })}
        getPromptHistory={() => getPromptHistory(conversation.messages)}
        placeholder={placeholder}
        isGenerating={isGenerating}
        isStopping={isStopping}
        onStopGenerating={stop}
        onEscape={() => !isGenerating && onEscape?.() === true}
        onSubmit={(record) => {
          if (taker.current) {
            taker.current.take()
            return false
          }
          return (
            !isGenerating &&
            conversation.append(
              convertChatInputToSubmitPayload({ ...record, ...chosen }, { productType })
            )
          )
        }}
      />
    </>
  )
}
