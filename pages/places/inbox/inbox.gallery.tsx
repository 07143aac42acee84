/*
 * Shows the inbox in the states a maintainer wants to look at: full, empty, loading, failed, and
 * with bots that can or cannot be reached. Each example hands `inbox` functions that make its
 * services, and `inbox` turns them into a component which calls them when it mounts. Answers given
 * in one example thus leave the others alone.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import {
  aHire,
  aLocalSession,
  aMail,
  aNotice,
  aPlugin,
  aQuestion,
  threeQuestions
} from "../../bots/asks/examples/items.ts"
import { KivetsInboxButtonWithLocalAsks } from "../../bots/asks/index.ts"
import type { BotAnswers } from "../../bots/procedures/examples/ExampleBots.tsx"
import { answerService } from "../../service/account/examples/answerService.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import { ExampleCodeService } from "../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ExampleBotAsks } from "./examples/ExampleBotAsks.ts"
import {
  aCommandAsk,
  aQuestionAsk,
  ExampleAsks,
  ExampleInbox,
  settle
} from "./examples/ExampleInbox.tsx"

/**
 * Takes functions rather than finished services, so each mounted example starts with asks and
 * times of its own.
 */
const inbox = (
  open: () => ExampleCodeService,
  openBots?: () => BotAnswers,
  children?: ReactNode
) => ({
  Example: function Example() {
    // Runs once, before the inbox below renders, so the session can be answered by its first read.
    // Later renders keep the same services, and with them the answers given so far.
    const [{ service, bots }] = useState(() => {
      answerService({ "user.session": () => aSession() })
      return { service: open(), bots: openBots?.() }
    })
    return (
      <ExampleInbox service={service} {...(bots && { bots })}>
        {children}
      </ExampleInbox>
    )
  },
  frameHeight: 560
})

const DAY_MINUTES = 24 * 60
/**
 * 111 letters without a space, to show what a title and a command do when no line can break
 * between words.
 */
const longWord = "Kaltwasserspeicherreinigungsprotokoll".repeat(3)
const full = () =>
  new ExampleAsks(
    [
      aCommandAsk("label-printer", "rm -r dist"),
      aQuestionAsk("creamery-shop"),
      { ...aCommandAsk(longWord, `rm -r ${longWord}`, 90), title: longWord }
    ],
    [
      settle(aCommandAsk("old-shop", "npm run clean", 60), { optionId: "approve" }, 30),
      settle(aCommandAsk("stock", "rm -r out", 60), { optionId: "deny" }, DAY_MINUTES, true),
      settle(aCommandAsk("cheese", "rm -r build", 60), { optionId: "approve" }, 4 * DAY_MINUTES)
    ]
  ).service

/**
 * The flag is set after construction, which is early enough: the service looks at it when it is
 * called.
 */
const failed = () => {
  const asks = new ExampleAsks([])
  asks.isAway = true
  return asks.service
}

/**
 * Returns the whole keeper rather than its service, because `awayBots` still has to set a flag on
 * it. Most times count back from one `now`, so their distances are exact.
 */
const bots = () => {
  const now = Date.now()
  const minutesAgo = (minutes: number) => now - minutes * 60_000
  return new ExampleBotAsks([
    threeQuestions(),
    aMail({ createdAt: minutesAgo(30) }),
    aLocalSession({ createdAt: minutesAgo(50) }),
    aHire({ createdAt: minutesAgo(70) }),
    aQuestion({ snoozedUntil: now + DAY_MINUTES * 60_000 }),
    aNotice(),
    { ...aNotice(), inboxItemId: "vote", kind: "vote" },
    aPlugin({
      status: "answered",
      settledAt: minutesAgo(10),
      answer: { choice: "save", text: null }
    }),
    aMail({ status: "dismissed", decision: "deny", settledAt: minutesAgo(DAY_MINUTES) })
  ])
}

const awayBots = () => {
  const asks = bots()
  asks.isAway = true
  return asks.service
}

/**
 * "Loading" gets a promise that never settles, so it stays in that state. In "Bots can’t be
 * reached" only the bots' reads throw, while the local asks still arrive. "In a bar" puts the
 * button in the place of the page, which works because it has bots.
 */
export default {
  title: "Inbox",
  examples: {
    Full: inbox(full),
    Questions: inbox(() => new ExampleAsks([aQuestionAsk("creamery-shop")]).service),
    Empty: inbox(() => new ExampleAsks([]).service),
    Loading: inbox(
      () => new ExampleCodeService({ "pendingAsks.list": () => new Promise(() => {}) })
    ),
    Failed: inbox(failed),
    "With bots": inbox(full, () => bots().service),
    "Bots can’t be reached": inbox(full, awayBots),
    "In a bar": inbox(full, () => bots().service, <KivetsInboxButtonWithLocalAsks />)
  }
} satisfies GallerySection
