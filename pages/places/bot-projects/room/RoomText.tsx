import { memo, useLayoutEffect, useMemo, useRef, useState } from "react"
import type { MarkdownTransform } from "#engines/markdown/index.ts"
import { cn, SivoButton, SivoHoverCardTrigger } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  documentPathOfHref,
  emojiLines,
  isRoomHref,
  mentionOfHref,
  projectDocLinks,
  roomTextToMarkdown,
  withTitle,
  type RoomPost
} from "../../../bots/projects/index.ts"
import {
  SivoQuorvelMarkdown,
  type MarkdownComponents,
  type MarkdownElementProps
} from "../../../parts/markdown/index.ts"
import { MessageLink } from "../../../talk/message-parts/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { useOpenProjectPanel } from "../tabs/useOpenProjectPanel.ts"
import { MentionCard } from "./MentionCard.tsx"

const noTransforms: readonly MarkdownTransform[] = []

/** The project's own files open beside the room, whoever names them. */
export function useProjectDocLinks(): readonly MarkdownTransform[] {
  const folder = useRoomHost().project?.shortId
  return useMemo(() => (folder ? projectDocLinks(folder) : noTransforms), [folder])
}

/** Longer ones are folded: a room is read post by post. */
const LONG_TEXT = 2000
/** Few words can be tall, too. In CSS pixels. */
const TALL_TEXT = 900

/** The words of a post. People, bots and strangers write them: nothing in them runs, or loads anything. */
export const RoomText = memo(function RoomText({
  text,
  title,
  isByBot
}: Pick<RoomPost, "text" | "title"> & { readonly isByBot: boolean }) {
  const t = useTranslations("Bots.room")
  const { resolve } = useRoomHost()
  const transforms = useProjectDocLinks()
  const [isWhole, setIsWhole] = useState(false)
  const words = useRef<HTMLDivElement>(null)
  const [isTall, setIsTall] = useState(false)
  useLayoutEffect(() => {
    const observer = new ResizeObserver(([entry]) =>
      setIsTall(entry!.contentRect.height > TALL_TEXT)
    )
    observer.observe(words.current!)
    return () => observer.disconnect()
  }, [])
  const isCut = text.length > LONG_TEXT && !isWhole
  const isFolded = isCut || (isTall && !isWhole)
  const markdown = useMemo(() => {
    const shown = isCut ? `${beginningOf(text)}…` : text
    const written = roomTextToMarkdown(shown, (target) => `@${resolve(target).name}`)
    return withTitle(title, isByBot ? emojiLines(written) : written)
  }, [text, title, isByBot, isCut, resolve])
  return (
    <div className="wrap-anywhere">
      <div
        style={{ maxHeight: isWhole ? undefined : TALL_TEXT }}
        // Marks of lists hang out at the side.
        className={cn(isFolded && "overflow-y-clip")}
      >
        <div ref={words}>
          <SivoQuorvelMarkdown
            components={roomComponents}
            unstable_transforms={transforms}
            allowUrl={isRoomHref}
            codeSize="sm"
            className="text-read-sm"
          >
            {markdown}
          </SivoQuorvelMarkdown>
        </div>
      </div>
      {isFolded && (
        <SivoButton variant="ghost" size="sm" onClick={() => setIsWhole(true)} className="-ms-2.75">
          {t("show_all")}
        </SivoButton>
      )}
    </div>
  )
})

/** A mention has no blank in it, and is never cut. */
const beginningOf = (text: string): string => {
  const end = text.slice(0, LONG_TEXT).search(/\s\S*$/)
  return text.slice(0, end > 0 ? end : LONG_TEXT)
}

function RoomLink({ node: _node, href, children, ...props }: MarkdownElementProps<"a">) {
  const open = useOpenProjectPanel()
  const mention = mentionOfHref(href)
  if (mention) {
    const name = (
      <span className="rounded-xs bg-state-brand px-0.5 text-brand" data-mention="">
        {children}
      </span>
    )
    return mention.kind === "here" ? (
      name
    ) : (
      <SivoHoverCardTrigger card={<MentionCard target={mention.ref} />}>
        {name}
      </SivoHoverCardTrigger>
    )
  }
  const path = documentPathOfHref(href)
  if (path !== null) {
    return (
      <button
        type="button"
        title={path}
        onClick={() => open({ kind: "doc", path })}
        className="text-start text-brand underline underline-offset-2"
      >
        {children}
      </button>
    )
  }
  // What is left of the room's own is a time.
  if (href !== undefined && isRoomHref(href)) {
    return <span className="text-ui-xs text-subtle tabular-nums">{children}</span>
  }
  return (
    <MessageLink href={href} {...props}>
      {children}
    </MessageLink>
  )
}

/** To load a picture would tell its server who reads the room. */
const PictureName = ({ alt, src }: MarkdownElementProps<"img">) => (
  <span className="text-muted">{alt || src}</span>
)

export const roomComponents: MarkdownComponents = { a: RoomLink, img: PictureName }
