/*
 * Supplies the gallery with the inbox in five states: full, with a question, empty, loading and
 * failed. Each example gives `inbox` a function that opens its own service, so examples share no
 * asks.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleCodeService } from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import {
  aCommandAsk,
  aQuestionAsk,
  ExampleAsks,
  ExampleInbox,
  settle
} from "./examples/ExampleInbox.tsx"

const inbox = (open: () => ExampleCodeService) => ({
  Example: function Example() {
    // The initializer of the state makes the service at mount and keeps it over later renders. The
    // session answer is set up before `open` runs.
    const [service] = useState(() => {
      answerService({ "user.session": () => aSession() })
      return open()
    })
    return <ExampleInbox service={service} />
  },
  frameHeight: 560
})

/**
 * 1,440 minutes, so the oldest settled ask below gets 4 × 1,440 = 5,760.
 */
const DAY_MINUTES = 24 * 60
/**
 * One unbroken word of 111 letters, used as session, command and title to show how the layout
 * copes without a place to wrap.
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

const failed = () => {
  const asks = new ExampleAsks([])
  // Set before the service is handed out, so the page never meets these asks without it.
  asks.isAway = true
  return asks.service
}

export default {
  title: "Inbox",
  examples: {
    Full: inbox(full),
    Questions: inbox(() => new ExampleAsks([aQuestionAsk("creamery-shop")]).service),
    Empty: inbox(() => new ExampleAsks([]).service),
    Loading: inbox(
      () => new ExampleCodeService({ "pendingAsks.list": () => new Promise(() => {}) })
    ),
    Failed: inbox(failed)
  }
} satisfies GallerySection
