/*
 * Shows the callback cards as gallery examples. The first examples render the plain cards with
 * fixed props and callbacks that do nothing, so no service is needed. The answered ones render the
 * blocks through `WaitingAnswer` with a result already submitted, and the skills among them read
 * their titles from a service set up by `answerService`.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { ChatInputProvider } from "../../composer/index.ts"
import { ConnectorRateLimitBlock } from "./ConnectorRateLimitBlock.tsx"
import {
  ConnectorRateLimitCard,
  type ConnectorRateLimitCardProps
} from "./ConnectorRateLimitCard.tsx"
import { EnableSkillBlock } from "./EnableSkillBlock.tsx"
import { EnableSkillCard, type EnableSkillCardProps } from "./EnableSkillCard.tsx"
import { WaitingAnswer } from "./examples/WaitingAnswer.tsx"

const doNothing = () => {}

/** As wide as an answer. */
function Page({ children }: { readonly children: ReactNode }) {
  // The cards stand inside the keybinding and composer providers, in the column width that
  // `WaitingAnswer` uses too.
  return (
    <SivoKeybindingProvider>
      <ChatInputProvider>
        <div className="mx-auto grid w-[min(var(--measure),100%-2*var(--hang))] gap-4">
          {children}
        </div>
      </ChatInputProvider>
    </SivoKeybindingProvider>
  )
}

/**
 * `as const` keeps the status a literal. As a plain string it would not fit
 * `EnableSkillCardStatus`.
 */
const houseStyle = {
  id: "style",
  title: "House style",
  description: "Writes as the dairy does: short, warm, and with temperatures in °C",
  status: "enable_required"
} as const

const reason = "I would like to compare your skills, and write what is missing as you would."

/**
 * The given props are spread last, so an example names just what differs: `trouble="offline"`
 * replaces the null and leaves the callbacks.
 */
const Skills = (props: Partial<EnableSkillCardProps>) => (
  <EnableSkillCard
    skills={[houseStyle]}
    reason={reason}
    trouble={null}
    onEnable={doNothing}
    onSkip={doNothing}
    onTryAgain={doNothing}
    {...props}
  />
)

const { title, description } = houseStyle
/**
 * The status doubles as the id, which keeps the ids distinct within one card. "error" is not among
 * the statuses shown.
 */
const inEveryState = (
  ["waiting", "enable_required", "enable_failed", "enabled", "skipped", "unavailable"] as const
).map((status) => ({ id: status, title, description, status }))

/**
 * Without a space the text offers no ordinary place to break a line, which puts the card's
 * wrapping to the test in title, description and reason.
 */
const endless = "Skill_whose_name_has_no_spaces_and_does_not_end_where_the_card_does".repeat(3)

/**
 * Months count from 0 in this constructor, so the 2 is March, and the time is local.
 */
const limit = { connector: "Harbour Mail", endsAt: new Date(2026, 2, 12, 14, 30) }

const Limit = (props: Partial<ConnectorRateLimitCardProps>) => (
  <ConnectorRateLimitCard
    limit={limit}
    submitting={null}
    lost={null}
    isOffline={false}
    onChoose={doNothing}
    {...props}
  />
)

function Answered() {
  // The initialiser runs during the first render of `Answered`, before `WaitingAnswer` below it
  // renders, so the answers are in place when the card asks for the list. An effect here would
  // come after the effects of its children.
  useState(() =>
    answerService({
      "skills.list": () => ({
        data: [
          { skillId: "a", title: "House style" },
          { skillId: "b", title: "Find duplicates" }
        ]
      })
    })
  )
  // `as const` keeps the callback name a literal, as `WaitingAnswerProps` takes just three names.
  const skills = { callbackName: "ask_enable_skill", Card: EnableSkillBlock } as const
  const value = { enabledSkillIds: ["a"], deniedSkillIds: ["b"] }
  return (
    <WaitingAnswer
      {...skills}
      input={{ skillIds: ["a", "b"] }}
      result={{ status: "submitted", value }}
    />
  )
}

export default {
  title: "Decisions in a message",
  examples: {
    "One skill": () => (
      <Page>
        <Skills />
      </Page>
    ),
    "Skills in every state": () => (
      <Page>
        <Skills skills={inEveryState} />
      </Page>
    ),
    "Long, and in trouble": () => (
      <Page>
        <Skills
          skills={[{ ...houseStyle, title: endless, description: endless }]}
          reason={endless}
          trouble="not_sent"
        />
        <Skills skills={[{ ...houseStyle, status: "enabled" }]} trouble="offline" />
      </Page>
    ),
    "A connector's limit": () => (
      <Page>
        <Limit />
        <Limit submitting="continue" />
        <Limit limit={{ connector: "", endsAt: null }} lost="retry" />
      </Page>
    ),
    // No `Page` here: `WaitingAnswer` brings its own providers and column.
    Answered: () => (
      <div className="grid gap-4">
        <Answered />
        <WaitingAnswer
          Card={ConnectorRateLimitBlock}
          callbackName="ask_retry_or_continue_rate_limit"
          input={{ connectorName: "Harbour Mail" }}
          result={{ status: "submitted", value: { action: "continue" } }}
        />
      </div>
    )
  }
} satisfies GallerySection
