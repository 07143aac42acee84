/*
 * Renders a temporary chat for trying out an agent: the conversation above, the composer below.
 * ChatInputProvider stands outermost, so that the focus helper and the composer work on the same
 * input, while ChatContainer supplies the chat state that both the thread and the composer read. A
 * submitted record goes to Composer, which lays the agent's own choices over it and appends it to
 * the conversation, unless a pending interaction takes the submit first.
 */
import { PRODUCT_TYPES } from "#shared/chat/index.ts"
import { useEffect, useMemo, useRef, useState, type ReactNode } from "react"
import { useTranslations } from "../../i18n/index.ts"
import type { Outbox } from "../composer/drafts/ChatDraft.ts"
import { getPromptHistory } from "../composer/drafts/getPromptHistory.ts"
import { useChatDraft } from "../composer/drafts/useChatDraft.ts"
import { ChatInput } from "../composer/form/ChatInput.tsx"
import type { ChatInputNotice } from "../composer/form/ChatInputNotification.tsx"
import { ChatInputProvider, useChatInput } from "../composer/form/ChatInputProvider.tsx"
import {
  CHAT_INPUT_SETTINGS,
  type ChatInputSettings
} from "../composer/settings/ChatInputSettings.ts"
import { ChatContainer } from "../conversation/container/ChatContainer.tsx"
import { useChat } from "../conversation/container/ChatContext.ts"
import { convertChatInputToSubmitPayload } from "../conversation/sending/convertChatInputToSubmitPayload.ts"
import type { PrepareQuestion } from "../conversation/ChatConversation.ts"
import { useComposerFiles } from "../files/intake/useComposerFiles.ts"
import { useFileDrops } from "../files/intake/useFileDrops.ts"
import { PendingInteraction } from "../interactions/PendingInteraction.tsx"
import { ReactionPromptProvider } from "../message-bar/reactions/ReactionPromptContext.tsx"
import { ChatInputContainer } from "../page/ChatInputContainer.tsx"
import { ChatThread } from "../page/ChatThread.tsx"
import type { AnswerTaker } from "../user-questions/PendingQuestions.tsx"

export interface AgentTrialChatProps {
  /**
   * Part of the draft's key as well as the agent that is asked.
   */
  readonly agentId: string
  /** What the agent answers with. */
  readonly features: readonly string[]
  /**
   * Ids alone: Composer sends them on as connectors with an empty name.
   */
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

/**
 * One value for the container, the file intake and the payload, so that the three cannot drift
 * apart.
 */
const productType = PRODUCT_TYPES.CHAT

/** A conversation with an agent that is being built. No list shows it, and the service forgets it. */
export function AgentTrialChat({ name, focusCount, children, ...question }: AgentTrialChatProps) {
  // What is written stays when another conversation begins.
  const [outbox] = useState<Outbox>(() => ({ hasUnsent: false, subscribe: () => () => {} }))
  return (
    <ChatInputProvider>
      <ChatContainer productType={productType} isTemporary newChatName={name}>
        <ReactionPromptProvider>
          <Conversation>{children}</Conversation>
          <ChatInputContainer className="pb-4">
            <Composer {...question} outbox={outbox} />
          </ChatInputContainer>
        </ReactionPromptProvider>
      </ChatContainer>
      <FocusComposer count={focusCount} />
    </ChatInputProvider>
  )
}

/**
 * Draws nothing and exists for its effect. It has to stand inside ChatInputProvider to get at the
 * input.
 */
function FocusComposer({ count }: { readonly count: number }) {
  const input = useChatInput()
  useEffect(() => {
    // A count of 0 leaves the focus alone when the page opens. Going from 1 to 2 changes the
    // dependency and focuses again, which a flag that stays true could not do.
    if (count > 0) input.current?.focus()
  }, [input, count])
  return null
}

function Conversation({ children }: Pick<AgentTrialChatProps, "children">) {
  const { chatId, messages } = useChat()
  // Both have to hold: once a first question stands in messages, the thread replaces the children
  // even while chatId is still null.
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
  outbox
}: Omit<AgentTrialChatProps, "name" | "focusCount" | "children"> & { readonly outbox: Outbox }) {
  const t = useTranslations("agent_page.trial")
  const { conversation, requestId, isGenerating, isStopping } = useChat()
  // The key comes from the agent, as in `agent 42`, and not from the running chat, whose id is
  // null at first.
  const draft = useChatDraft({ chatId: `agent ${agentId}`, outbox })
  const input = useChatInput()
  const files = useComposerFiles(input, { productType })
  useFileDrops(files.onFiles)
  // What prepareQuestions returns becomes the cleanup of the effect, so it runs before another
  // callback or conversation is registered. A parent that passes a new function at each render
  // causes a new registration each time.
  useEffect(() => conversation.prepareQuestions(onBeforeQuestion), [conversation, onBeforeQuestion])
  useEffect(() => {
    // Each new request id brings the focus back to the input; a change to null moves nothing.
    if (requestId !== null) input.current?.focus()
  }, [input, requestId])
  // Shared with PendingInteraction. onSubmit reads it at the moment of sending, so a change of it
  // needs no render.
  const taker = useRef<AnswerTaker>(null)
  // Features ["a", "b"] become { a: true, b: true }, so a feature named twice counts once, while a
  // repeated integration or library id stays twice. The memo holds only as long as the parent
  // passes the same arrays.
  const chosen = useMemo(
    () => ({
      agent: { is: "wendle-agent", id: agentId } as const,
      tools: Object.fromEntries(features.map((feature) => [feature, true])),
      connectors: integrations.map((id) => ({ id, name: "" })),
      libraries: libraries.map((id) => ({ id, name: "" }))
    }),
    [agentId, features, integrations, libraries]
  )
  // The notice is handed over at all times, and `active` alone says whether it applies.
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
        onStopGenerating={() => void conversation.stop()}
        onSubmit={(record) => {
          // A waiting interaction comes before the chat. False says that nothing was sent:
          // ChatComposer then leaves the message and files in their fields.
          if (taker.current) {
            taker.current.take()
            return false
          }
          // While an answer is being generated this is a plain false, not a promise, so nothing is
          // appended and the text stays. `chosen` is spread after the record, so the agent's
          // tools, connectors and libraries win over those of the form.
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
