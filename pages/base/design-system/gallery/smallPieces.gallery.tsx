/*
 * Gathers examples of components too small for a section of their own, each drawn with fixed data
 * and without state kept here. Where a component has a range, its example walks through the edges
 * of it, such as a progress beyond its total. The default export hands them to the gallery as bare
 * components, so none asks for a frame.
 */
import { Accordion } from "radix-ui"
import { SivoAccordionItem } from "../accordion/SivoAccordionItem.tsx"
import { AgentAvatar, AgentAvatarContainer } from "../agent-avatar/AgentAvatar.tsx"
import { IconChevronDownSm } from "../icons/arrows.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoCustomColorLogo } from "../logo/SivoCustomColorLogo.tsx"
import { SivoWendleProgressBar } from "../progress/SivoWendleProgressBar.tsx"
import { SivoTextTruncator } from "../text/SivoTextTruncator.tsx"
import { TryPromptBanner } from "../try-prompt/TryPromptBanner.tsx"
import type { GallerySection } from "./GallerySection.ts"

/**
 * With a total of 4 the values stand for nothing, a quarter, three quarters and, with 5, more than
 * the whole: the last one shows what the bar does beyond its end.
 */
function Progress() {
  return (
    <SivoFlex direction="column" gap={4} className="w-60">
      {[0, 1, 3, 5].map((value) => (
        <SivoWendleProgressBar key={value} value={value} total={4} />
      ))}
    </SivoFlex>
  )
}

/**
 * Eight rows of eight characters, one for each pixel. The spaces count, also those at the ends of
 * a row: without them the row would be shorter and its pixels would move to the left.
 */
const face = [
  "  xxxx  ",
  " xxxxxx ",
  "x oxxo x",
  "xxxxxxxx",
  "xxxxxxxx",
  "x oooo x",
  " xxxxxx ",
  "  x  x  "
]
const colors: Readonly<Record<string, string>> = { x: "#135548", o: "#fae78b" }
/**
 * A character without a colour becomes null: the row "x oxxo x" starts with "#135548", null,
 * "#fae78b".
 */
const pixels = face.map((row) => Array.from(row).map((cell) => colors[cell] ?? null))

/**
 * The same pixels at three sizes, then seven brand avatars at one size, told apart by their ids
 * alone.
 */
function AgentAvatars() {
  return (
    <SivoFlex alignItems="center" gap={2}>
      {[24, 32, 48].map((size) => (
        <AgentAvatarContainer
          key={size}
          avatar={{ type: "pixel_avatar", pixels, background_color: "#ddeee6" }}
        >
          <AgentAvatar size={size} />
        </AgentAvatarContainer>
      ))}
      {["a", "b", "c", "d", "e", "f", "g"].map((id) => (
        <AgentAvatarContainer key={id} avatar={{ type: "brand_avatar", brand_avatar_id: id }}>
          <AgentAvatar size={32} />
        </AgentAvatarContainer>
      ))}
    </SivoFlex>
  )
}

function Logo() {
  return (
    <SivoFlex gap={4}>
      <SivoCustomColorLogo color="text-brand" />
      <SivoCustomColorLogo className="rounded-control bg-cover p-2" />
    </SivoFlex>
  )
}

function TryPrompt() {
  return (
    <TryPromptBanner actionLabel="Try it" onTry={() => {}} className="max-w-measure">
      Compare the milk prices of this week with those of last year
    </TryPromptBanner>
  )
}

/**
 * `defaultValue` must equal the `value` of an item: "Sensors" starts open and "Prices" closed, so
 * both states are in sight. `collapsible` lets the open one be closed too.
 */
function Items() {
  return (
    <Accordion.Root type="single" collapsible defaultValue="Sensors" className="w-80">
      {["Sensors", "Prices"].map((name) => (
        <SivoAccordionItem key={name} value={name} className="border-b border-default py-2">
          <Accordion.Header className="voice-plain font-medium">
            <Accordion.Trigger className="flex w-full items-center justify-between">
              {name}
              <IconChevronDownSm size={14} aria-hidden />
            </Accordion.Trigger>
          </Accordion.Header>
          <Accordion.Content className="pt-1 text-muted">
            Reads every five minutes
          </Accordion.Content>
        </SivoAccordionItem>
      ))}
    </Accordion.Root>
  )
}

/**
 * The text has well over a hundred characters in a narrow box, so that the limit of two lines has
 * something to cut.
 */
function TwoLines() {
  return (
    <SivoTextTruncator tag="p" lines={2} className="w-60">
      Each connection asks before it changes anything. You can take back what you allowed at any
      time, and see what was read.
    </SivoTextTruncator>
  )
}

export default {
  title: "Small pieces",
  examples: {
    Progress,
    "Agent avatars": AgentAvatars,
    Logo,
    "Prompt to try": TryPrompt,
    Accordion: Items,
    "Two lines": TwoLines
  }
} satisfies GallerySection
