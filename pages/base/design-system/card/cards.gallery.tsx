/*
 * Shows cards, dividers and the empty state for the gallery. Each example is a component without
 * props or state, and the default export gathers them under one title. Each caps its own width on
 * its outermost element, so that it does not stretch with the page.
 */
import { SivoButtonTailIcon } from "../button/SivoButtonIcons.tsx"
import { SivoDivider, SivoDividerLabel } from "../divider/SivoDivider.tsx"
import {
  EmptyStateActionAsChild,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../empty-state/SivoEmptyStateCard.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconMediaRecord } from "../icons/actions.tsx"
import { IconArrowRight } from "../icons/arrows.ts"
import { IconMicrophone } from "../icons/conversation.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import { SivoCard } from "./SivoCard.tsx"

function Card() {
  return (
    <SivoCard className="max-w-90 p-4">
      <SivoTypographyP size="sm" weight="medium">
        Cold room
      </SivoTypographyP>
      <SivoTypographyP size="sm" variant="muted">
        48 wheels, 4 °C since yesterday evening.
      </SivoTypographyP>
    </SivoCard>
  )
}

/**
 * A divider without children is a bare line. A label goes inside it as a child, and `position`
 * moves it away from its default place.
 */
function Dividers() {
  return (
    <SivoFlex direction="column" gap={4} className="max-w-90">
      <SivoDivider />
      <SivoDivider>
        <SivoDividerLabel>or</SivoDividerLabel>
      </SivoDivider>
      <SivoDivider>
        <SivoDividerLabel position="start">Yesterday</SivoDividerLabel>
      </SivoDivider>
    </SivoFlex>
  )
}

/**
 * The first action is a button; the second wraps an `<a>`, so that the way to the guide stays a
 * real link, with its tail icon inside the anchor.
 */
function Empty() {
  return (
    <SivoEmptyStateCard
      icon={IconMicrophone}
      title="No meetings yet"
      description="Record one, and its notes, decisions and tasks will be kept here."
      className="max-w-105"
    >
      <SivoEmptyStateCardAction variant="secondary" icon={IconMediaRecord}>
        Record a meeting
      </SivoEmptyStateCardAction>
      <EmptyStateActionAsChild variant="ghost-informative">
        <a href="#guide">
          How it works
          <SivoButtonTailIcon icon={IconArrowRight} />
        </a>
      </EmptyStateActionAsChild>
    </SivoEmptyStateCard>
  )
}

export default { title: "Cards", examples: { Card, Dividers, Empty } } satisfies GallerySection
