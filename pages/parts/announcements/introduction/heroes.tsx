/*
 * Builds the pictures of the introduction from two parts: a scene that centres its children and
 * cards that carry one icon each. A picture is nothing but an arrangement of cards, made by
 * shifting, turning and layering them through their classes.
 */
import type { ReactNode } from "react"
import {
  cn,
  IconBook,
  IconChatBubble,
  IconFile,
  IconGlobe,
  IconPresentation,
  IconSuitcase,
  IconTable,
  IconText,
  type IconComponent
} from "../../../base/design-system/index.ts"

/** Chat and work slide together. */
export function MergedHero() {
  // The left card moves right and the right one moves left, so they overlap in the middle. `z-1`
  // puts the suitcase in front.
  return (
    <Scene>
      <Slip icon={IconChatBubble} className="translate-x-2 -rotate-6" />
      <Slip icon={IconSuitcase} className="z-1 -translate-x-2 rotate-3" />
    </Scene>
  )
}

/** One way of working for each kind of result. */
export function SkillsHero() {
  // The middle card is raised and the outer two are lowered by the same amount.
  return (
    <Scene>
      <Slip icon={IconTable} className="translate-y-2" />
      <Slip icon={IconPresentation} className="z-1 mx-3 -translate-y-2" />
      <Slip icon={IconText} className="translate-y-2" />
    </Scene>
  )
}

/** A hand of sources. */
export function KnowledgeHero() {
  // The outer cards move inwards and turn away from each other, half behind the book, like cards
  // held in a hand.
  return (
    <Scene>
      <Slip icon={IconFile} className="translate-x-4 translate-y-2 -rotate-12" />
      <Slip icon={IconBook} className="z-1" />
      <Slip icon={IconGlobe} className="-translate-x-4 translate-y-2 rotate-12" />
    </Scene>
  )
}

function Scene({ children }: { readonly children: ReactNode }) {
  return (
    <div
      aria-hidden
      // The pictures show things side by side, in no order of reading.
      dir="ltr"
      className="flex h-44 items-center justify-center overflow-hidden rounded-card-md bg-desk"
    >
      {children}
    </div>
  )
}

/**
 * The prop is renamed with a capital because JSX would take a lower-case name for an HTML element.
 */
function Slip({
  icon: Icon,
  className
}: {
  readonly icon: IconComponent
  readonly className: string
}) {
  return (
    <div
      className={cn(
        "grid h-24 w-20 shrink-0 place-items-center rounded-card-md bg-card shadow-card ring-1 ring-darker",
        className
      )}
    >
      <Icon size={40} className="icon-accent text-default" />
    </div>
  )
}
