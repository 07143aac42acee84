import { useEffect, useMemo, useRef, useState, type ReactNode } from "react"
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { AnswerTaker } from "../../../../talk/asking/index.ts"
import { useComposerFiles, useFileDrops } from "../../../../talk/attachments/index.ts"
import {
  type ChatInputNotice,
  getPromptHistory,
  useChatDraft,
  ChatInput,
  ChatInputProvider,
  useChatInput,
  CHAT_INPUT_SETTINGS,
  type ChatInputSettings,
  ChatInputContainer
} from "../../../../talk/composer/index.ts"
import {
  ChatContainer,
  useChat,
  convertChatInputToSubmitPayload,
  useStopAnswer,
  type PrepareQuestion
} from "../../../../talk/conversation/index.ts"
import { ReactionPromptProvider } from "../../../../talk/messages/index.ts"
import { PendingInteraction, ChatThread } from "../../../../talk/thread/index.ts"

export interface AgentTrialChatProps {
  readonly agentId: string
  /** What the agent answers with. */
  readonly features: readonly string[]
  readonly integrations: readonly string[]
  readonly libraries: readonly string[]
  /** Another one begins a new conversation. */
  readonly name: string
  /** Grows when the next thing to do is to write here. */
  readonly focusCount: number
  /** The service does not have the agent's last changes, and answers without them. */
  readonly isBehind: boolean
  /** Runs before each question: the answer has to follow what the agent is by then. */
  readonly onBeforeQuestion: PrepareQuestion
  /** Stands there until something is asked. */
  readonly children: ReactNode
}

const productType = PRODUCT_TYPES.CHAT

/** A conversation with an agent that is being built. No list shows it, and the service forgets it. */
export function AgentTrialChat({ name, focusCount, children, ...question }: AgentTrialChatProps) {
  // What is written stays when another conversation begins.
  const [draftOwner] = useState(() => ({}))
  return (
    <ChatInputProvider>
      <ChatContainer productType={productType} isTemporary newChatName={name}>
        <ReactionPromptProvider>
          <Conversation>{children}</Conversation>
          <ChatInputContainer className="pb-4">
            <Composer {...question} draftOwner={draftOwner} />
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

function Conversation({ children }: Pick<AgentTrialChatProps, "children">) {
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

/** The agent has chosen everything else. */
const settings: ChatInputSettings = {
  ...CHAT_INPUT_SETTINGS,
  agents: { ...hidden, sources: [] },
  connectors: hidden,
  knowledge: hidden,
  skills: { ...hidden, allowedSources: [] },
  plugins: hidden
}

function Composer({
  agentId,
  features,
  integrations,
  libraries,
  isBehind,
  onBeforeQuestion,
  draftOwner
}: Omit<AgentTrialChatProps, "name" | "focusCount" | "children"> & {
  readonly draftOwner: object
}) {
  const t = useTranslations("agent_page.trial")
  const { conversation, requestId, isGenerating, isStopping } = useChat()
  const draft = useChatDraft({ chatId: `agent ${agentId}`, owner: draftOwner })
  const input = useChatInput()
  const files = useComposerFiles(input, { productType })
  const stop = useStopAnswer(conversation)
  useFileDrops(files.onFiles)
  useEffect(() => conversation.prepareQuestions(onBeforeQuestion), [conversation, onBeforeQuestion])
  useEffect(() => {
    if (requestId !== null) input.current?.focus()
  }, [input, requestId])
  const taker = useRef<AnswerTaker>(null)
  const chosen = useMemo(
    () => ({
      agent: { is: "wendle-agent", id: agentId } as const,
      tools: Object.fromEntries(features.map((feature) => [feature, true])),
      connectors: integrations.map((id) => ({ id, name: "" })),
      libraries: libraries.map((id) => ({ id, name: "" }))
    }),
    [agentId, features, integrations, libraries]
  )
  const behind: ChatInputNotice = {
    id: "behind",
    type: "card-subtle",
    active: isBehind,
    element: t("behind")
  }
  return (
    <>
      <PendingInteraction isTemporary taker={taker} />
      <ChatInput
        {...files}
        ref={input}
        draft={draft}
        settings={settings}
        notifications={[behind]}
        getPromptHistory={() => getPromptHistory(conversation.messages)}
        placeholder={t("placeholder")}
        isGenerating={isGenerating}
        isStopping={isStopping}
        onStopGenerating={stop}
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
