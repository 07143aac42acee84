/*
 * Gallery examples of the cards with which an answer asks the user something: permission for tool
 * calls, and questions with or without options. Two wrappers give the cards fixed data and the
 * providers they stand in, and each example changes only what sets it apart. Permission cards get
 * handlers that do nothing and so stay in the state shown, while question cards keep real progress
 * and can be clicked through.
 */
import { useState, type ReactNode } from "react"
import type { AskUserQuestion } from "#shared/records/task-callbacks/index.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { SivoKeybindingProvider } from "../../base/keybindings/index.ts"
import { ChatInput, ChatInputProvider, useChatInput, emptyProgress } from "../composer/index.ts"
import type { HeldAnswers } from "./tool-confirmation/heldAnswers.ts"
import type { PendingToolConfirmationItem } from "./tool-confirmation/ToolConfirmation.ts"
import { ToolConfirmationCard } from "./tool-confirmation/ToolConfirmationCard.tsx"
import { pickOption } from "./user-questions/answerCurrentQuestion.ts"
import { QuestionCard, type QuestionCardProps } from "./user-questions/QuestionCard.tsx"

/**
 * Pressing a button in an example must not change the state that the example is there to show.
 */
const doNothing = () => {}

/** As wide as in a chat. */
function Page({ children }: { readonly children: ReactNode }) {
  // `Composer` calls `useChatInput`, so it is rendered inside `ChatInputProvider`.
  return (
    <SivoKeybindingProvider>
      <ChatInputProvider>
        <div className="mx-auto max-w-[calc(var(--measure)+2*var(--hang))]">{children}</div>
      </ChatInputProvider>
    </SivoKeybindingProvider>
  )
}

/** Cards stand above it. */
const Composer = () => <ChatInput ref={useChatInput()} onSubmit={() => true} />

/**
 * The id serves both the item and its tool call, so each letter needs one of its own. The address
 * also appears in `copies`, which gives the card a list to show beside plain texts.
 */
const aLetter = (id: string, to: string): PendingToolConfirmationItem => ({
  id,
  toolCall: {
    id,
    name: "mail_send_message",
    displayName: "Send message",
    integrationName: "Mail",
    arguments: { to, subject: "Invoice 2041 is still open", copies: [to, "office@dairy.example"] },
    confirmationReason: "The letter leaves your organization and can't be taken back.",
    status: "pending"
  },
  remember: { allowedScopes: ["user"], defaultScope: "user" },
  permissionIdentity: { integrationId: "mail", functionName: "mail_send_message" },
  queuedToolCallCount: 0,
  supportsFollowUpMessage: true
})

/**
 * Two items make the card one of several. The first is the current one.
 */
const letters = [aLetter("1", "ines@strandkiosk.example"), aLetter("2", "office@harbour.example")]

/**
 * What is passed besides `items` replaces parts of the held answers, which otherwise are "asking"
 * with no answers and no reasons. The composer appears only with more than one item and no status
 * given, so "sending" and "failed" show the card alone.
 */
function Permission({
  items,
  ...held
}: { readonly items: readonly PendingToolConfirmationItem[] } & Partial<HeldAnswers>) {
  return (
    <Page>
      <ToolConfirmationCard
        items={items}
        isOffline={false}
        currentItem={items[0] ?? null}
        held={{ status: "asking", answers: [], reasons: {}, ...held }}
        answer={doNothing}
        setReason={doNothing}
        sendAgain={doNothing}
        changeAnswers={doNothing}
      />
      {items.length > 1 && !held.status && <Composer />}
    </Page>
  )
}

/**
 * Tries the layout at its limits: a name without a place to break, and a script of 20 lines with
 * 240 characters each ("cheese" 40 times). `toolCall` is replaced whole, so the integration name
 * and the confirmation reason of the letter are gone too.
 */
const command: PendingToolConfirmationItem = {
  ...aLetter("3", ""),
  remember: undefined,
  toolCall: {
    id: "3",
    name: "run",
    displayName: "Run_a_tool_whose_name_has_no_spaces_at_all_and_does_not_end_where_the_card_does",
    arguments: { script: `${"cheese".repeat(40)}\n`.repeat(20) },
    status: "pending"
  }
}

/**
 * One question of each kind, in the order that `at` counts: 0 takes one option, 1 takes several
 * and has a context, 2 has no options and needs own words.
 */
const questions: readonly AskUserQuestion[] = [
  { question: "Which day suits you best?", options: ["Saturday, 16 May", "Sunday, 17 May"] },
  {
    question: "What may people see?",
    context: "The **ripening room** holds 6 people, and its air must stay clean.",
    options: ["Milking parlour", "Dairy", "Ripening room"],
    multiSelect: true
  },
  { question: "Who should come, and what do you want them to remember?", options: [] }
]

function Questions({ at, ...props }: { readonly at: number } & Partial<QuestionCardProps>) {
  const pending = { callbackId: "1", questions }
  // The 3 has to match the number of `questions`. `at` counts only for the first render; after
  // that `onShow` moves the index.
  const [progress, setProgress] = useState(() => ({ ...emptyProgress(3), currentIndex: at }))
  // `props` is spread last, so an example can replace a default such as `status`.
  return (
    <Page>
      <QuestionCard
        questions={questions}
        progress={progress}
        isArmed
        status="asking"
        hasAnswer={at > 0}
        onPick={(option) => setProgress((now) => pickOption(pending, now, option))}
        onShow={(currentIndex) => setProgress((now) => ({ ...now, currentIndex }))}
        onGoOn={doNothing}
        {...props}
      />
    </Page>
  )
}

/**
 * The key in `reasons` is the id of a letter: 1 belongs to the first, the only one left after
 * `slice(0, 1)`.
 */
export default {
  title: "Questions of an answer",
  examples: {
    "May I? One of several": () => <Permission items={letters} />,
    "May I? With a reason against it": () => (
      <Permission items={letters.slice(0, 1)} reasons={{ 1: "They have paid already" }} />
    ),
    "Long, and never remembered": () => <Permission items={[command]} />,
    "On its way": () => <Permission items={letters} status="sending" />,
    "Did not get through": () => <Permission items={letters} status="failed" />,
    "One option": () => <Questions at={0} />,
    "Several options, with context": () => <Questions at={1} />,
    "Own words": () => <Questions at={2} />,
    "Answers did not get through": () => <Questions at={2} status="failed" />
  }
} satisfies GallerySection
