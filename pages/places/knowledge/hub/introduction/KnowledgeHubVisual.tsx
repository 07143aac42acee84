/*
 * Draws the decorative picture of a knowledge slide and, apart from it, a row of topic pills. The
 * intent picks what the picture holds: one large pencil tile for "mend", otherwise a row of source
 * tiles above a book. The frame is hidden from assistive technology, so nothing inside it may
 * carry a meaning that is missing from the text around it. There is no state here: the props
 * decide everything.
 */
import {
  IconBookBookmark,
  IconCalendar,
  IconChatBubble,
  IconEnvelope,
  IconFile,
  IconNotebook,
  IconPencil,
  type IconComponent
} from "../../../../base/design-system/index.ts"
import { KnowledgeEntryLexicon } from "../../../../parts/knowledge/index.ts"

/** What the picture is about. */
export type HubIntent = "build" | "mend"

/** From where the assistant learns. */
const sources: readonly IconComponent[] = [
  IconEnvelope,
  IconCalendar,
  IconFile,
  IconNotebook,
  IconChatBubble
]

/** A picture that says nothing which the words beside it don't. */
export const KnowledgeHubVisual = ({ intent }: { readonly intent: HubIntent }) => (
  <div
    aria-hidden
    className="relative flex h-44 flex-col items-center justify-center gap-5 overflow-hidden rounded-card-md bg-desk"
  >
    <img
      src="/images/knowledge-introduction-grid.svg"
      alt=""
      className="absolute inset-0 size-full object-cover"
    />
    <div className="relative flex flex-col items-center gap-5">
      <KnowledgeHubVisualContent intent={intent} />
    </div>
  </div>
)

/**
 * Whatever is not "mend" falls through to the row of sources, so a further intent would show the
 * picture of "build" until it gets a branch of its own.
 */
function KnowledgeHubVisualContent({ intent }: { readonly intent: HubIntent }) {
  if (intent === "mend") return <KnowledgeHubTile icon={IconPencil} isLarge />
  return (
    <>
      <div dir="ltr" className="flex gap-3">
        {sources.map((icon, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- they never move
          <KnowledgeHubTile key={index} icon={icon} />
        ))}
      </div>
      <IconBookBookmark size={28} className="icon-accent text-default" />
    </>
  )
}

/**
 * The prop is renamed to a capitalised Icon because JSX takes a lower-case tag for an HTML
 * element. Only the icon changes size, 40 or 20; the padding is fixed, so the tile grows with it.
 */
const KnowledgeHubTile = ({
  icon: Icon,
  isLarge = false
}: {
  readonly icon: IconComponent
  readonly isLarge?: boolean
}) => (
  <span className="grid animate-settle place-items-center rounded-card-md bg-card p-2.5 shadow-card ring-1 ring-darker">
    <Icon size={isLarge ? 40 : 20} className="icon-accent text-default" />
  </span>
)

/** What the documents could be about, in one row. */
export const KnowledgeTopicRail = ({ topics }: { readonly topics: readonly string[] }) => (
  <ul className="flex justify-center gap-2 overflow-hidden">
    {topics.map((topic) => (
      <KnowledgeTopicPill key={topic} label={topic} />
    ))}
  </ul>
)

/**
 * A pill neither shrinks nor wraps, so a row that is too long is cut off by the rail. The rail
 * uses the label as the key, so topics must differ from each other.
 */
const KnowledgeTopicPill = ({ label }: { readonly label: string }) => (
  <li className="flex shrink-0 items-center gap-1.5 rounded-full border border-default px-3 py-1 text-ui-sm whitespace-nowrap">
    <KnowledgeEntryLexicon iconSize={5} />
    {label}
  </li>
)
