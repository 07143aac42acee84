/*
 * Renders an avatar with initials, a name, an optional second line and an optional usage at the
 * end, inside a tooltip that repeats the texts. The tooltip is controlled: its wish to open goes
 * through openWhereCut, which grants it only if the name or the info is cut off at that moment.
 * The classes come from the slots of identityVariants, resolved for the given size and highlight.
 */
import { useRef, useState, type ComponentProps, type ReactNode } from "react"
import { getBackgroundColorFromString } from "../avatar/getBackgroundColorFromString.ts"
import { SivoAvatar, SivoAvatarFallback } from "../avatar/SivoAvatar.tsx"
import { tv, type VariantProps } from "../kit/tv.ts"
import { SivoTooltip, SivoTooltipContent, SivoTooltipTrigger } from "../tooltip/SivoTooltip.tsx"

const identityVariants = tv({
  base: "flex min-w-0 items-center gap-2.5 text-start text-ui-sm",
  slots: {
    avatar: "",
    initials: "text-default",
    texts: "flex min-w-0 flex-1 flex-col",
    name: "truncate font-medium text-default",
    info: "truncate text-ui-xs text-subtle",
    usage: "shrink-0 text-ui-xs text-subtle"
  },
  variants: {
    size: {
      default: {},
      smaller: { base: "gap-2", avatar: "size-6", initials: "text-[11px]" }
    },
    /** The one that is in use, among others. */
    highlight: { true: { initials: "bg-primary text-inverted-default" } }
  },
  defaultVariants: { size: "default" }
})

export interface IdentityItemProps extends VariantProps<typeof identityVariants> {
  readonly initials: string
  readonly name: string
  /** Further text below the name, such as an e-mail address. */
  readonly info?: string | undefined
  /** At the end: how much of something this identity has used. */
  readonly usage?: ReactNode
  /** Where the tooltip stands that shows the texts where they are cut off. */
  readonly tooltipOptions?: Pick<
    ComponentProps<typeof SivoTooltipContent>,
    "side" | "align" | "sideOffset"
  >
  readonly className?: string | undefined
}

/** Who or what something belongs to. */
export function IdentityItem({
  initials,
  name,
  info,
  usage,
  tooltipOptions,
  size,
  highlight,
  className
}: IdentityItemProps) {
  // styles holds a function for each slot, which can take further classes. With highlight set, the
  // initials get no colour derived from the name, so none competes with bg-primary.
  const styles = identityVariants({ size, highlight })
  const textsRef = useRef<HTMLSpanElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  // The texts are measured when the tooltip asks to open, not at render, so a change of width in
  // between is taken into account. A request to close sets false without measuring, and while
  // there is no element the list is empty and the tooltip stays shut.
  const openWhereCut = (wantsOpen: boolean) =>
    setIsOpen(wantsOpen && Array.from(textsRef.current?.children ?? []).some(isCut))
  return (
    <SivoTooltip open={isOpen} onOpenChange={openWhereCut}>
      <SivoTooltipTrigger asChild>
        <span className={styles.base({ className })}>
          <SivoAvatar aria-hidden className={styles.avatar()}>
            <SivoAvatarFallback
              className={styles.initials({
                className: !highlight && getBackgroundColorFromString(name)
              })}
            >
              {initials}
            </SivoAvatarFallback>
          </SivoAvatar>
          <span ref={textsRef} className={styles.texts()}>
            <span className={styles.name()}>{name}</span>
            {info && <span className={styles.info()}>{info}</span>}
          </span>
          {usage && <span className={styles.usage()}>{usage}</span>}
        </span>
      </SivoTooltipTrigger>
      <SivoTooltipContent {...tooltipOptions}>
        <span>
          {name}
          {info && <span className="block text-inverted-muted">{info}</span>}
        </span>
      </SivoTooltipContent>
    </SivoTooltip>
  )
}

/**
 * scrollWidth counts the hidden text too: 180 in a box of 120 is cut, 120 in 120 is not. The spans
 * have to stay flex items or blocks, as clientWidth is 0 for an inline element.
 */
function isCut(text: Element): boolean {
  return text.scrollWidth > text.clientWidth
}
