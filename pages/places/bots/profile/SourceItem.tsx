/*
 * Draws one source as a row that opens a link, opens a thread or does nothing, depending on the
 * source's `open` kind. A source with a connector is first wrapped in the user's app connections,
 * from which its display name is read for the hover title. A row that is a link can carry a second
 * button to the thread that read the source.
 */
import {
  cn,
  IconGlobe,
  IconMsg,
  SivoButton,
  SivoButtonTooltip
} from "../../../base/design-system/index.ts"
import {
  ConnectorIcon,
  useAppConnections,
  UserAppConnections
} from "../../../parts/connectors/index.ts"
import { MessageLink } from "../../../talk/message-parts/index.ts"
import { sourceHoverTitle, type SourceRow } from "./sources.ts"

/**
 * Shared with the document rows of the activity lists, so that both kinds of row line up.
 */
export const itemStyle =
  "flex h-8 min-w-0 flex-1 items-center gap-2 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover"

interface SourceItemProps {
  readonly source: SourceRow
  readonly onOpenThread: (threadId: string) => void
}

/** Something that a bot has read: it leads there, and to the thread that did. */
export const SourceItem = (props: SourceItemProps) =>
  props.source.connector === null ? (
    <SourceLine {...props} directoryName={null} />
  ) : (
    <UserAppConnections>
      <ConnectorSource {...props} connector={props.source.connector} />
    </UserAppConnections>
  )

interface ConnectorSourceProps extends SourceItemProps {
  readonly connector: string
}

/**
 * Split off because `useAppConnections` has to be called below the `UserAppConnections` wrapper. A
 * blank display name becomes null, the same value that a source without a connector has.
 */
function ConnectorSource({ connector, ...item }: ConnectorSourceProps) {
  const { displayName } = useAppConnections()(connector, "")
  return <SourceLine {...item} directoryName={displayName || null} />
}

interface SourceLineProps extends SourceItemProps {
  /** What the user's connectors call the one that it came through. */
  readonly directoryName: string | null
}

function SourceLine({ source, directoryName, onOpenThread }: SourceLineProps) {
  const { kind, title, domain, age, backlink, open, connectorIconUrl } = source
  const hoverTitle = sourceHoverTitle(source, directoryName)
  // A row that opens a thread gets no extra button, since the row itself already leads to one.
  // Only a link needs a second way.
  const hasOwnBacklink = backlink !== null && open.kind === "link"
  // The same content goes into whichever element is chosen below. The age fades on hover or focus
  // only where the button will take its place, and stays visible on touch screens.
  const words = (
    <>
      {kind === "web" ? (
        <IconGlobe aria-hidden size={16} className="mx-0.5 shrink-0 text-muted" />
      ) : (
        <ConnectorIcon
          connector={connectorIconUrl === null ? {} : { icon_url: connectorIconUrl }}
        />
      )}
      <bdi className="min-w-0 flex-1 truncate">{title}</bdi>
      {domain !== null && (
        <span className="max-w-1/3 truncate text-ui-xs text-subtle">{domain}</span>
      )}
      <span
        className={cn(
          "shrink-0 text-ui-xs text-subtle",
          hasOwnBacklink &&
            "not-pointer-coarse:group-focus-within:opacity-0 not-pointer-coarse:group-hover:opacity-0"
        )}
      >
        {age}
      </span>
    </>
  )
  return (
    <div className="group relative flex items-center">
      {open.kind === "link" ? (
        <MessageLink href={open.href} title={hoverTitle} className={itemStyle}>
          {words}
        </MessageLink>
      ) : open.kind === "thread" ? (
        <button
          type="button"
          title={hoverTitle}
          onClick={() => onOpenThread(open.threadId)}
          className={itemStyle}
        >
          {words}
        </button>
      ) : (
        <div title={hoverTitle} className={itemStyle}>
          {words}
        </div>
      )}
      {hasOwnBacklink && (
        <Backlink label={backlink.label} onOpen={() => onOpenThread(backlink.threadId)} />
      )}
    </div>
  )
}

/**
 * The button is a sibling of the link, because one interactive element may not be nested in
 * another. While invisible it lets clicks through to the row, but the keyboard can still reach it,
 * and focus makes it appear. Touch screens have no hover, so there it is always visible and stands
 * beside the age.
 */
interface BacklinkProps {
  readonly label: string
  readonly onOpen: () => void
}

/** Opens the thread that has read a source. It shows at the row that somebody is at, in place of the row's age. */
const Backlink = ({ label, onOpen }: BacklinkProps) => (
  <SivoButton
    variant="ghost"
    size="xs"
    mode="icon-only"
    icon={IconMsg}
    aria-label={label}
    onClick={onOpen}
    className="pointer-events-none absolute end-0.5 opacity-0 pointer-coarse:static group-focus-within:pointer-events-auto group-focus-within:opacity-100 group-hover:pointer-events-auto group-hover:opacity-100 pointer-coarse:pointer-events-auto pointer-coarse:opacity-100"
  >
    <SivoButtonTooltip side="bottom">{label}</SivoButtonTooltip>
  </SivoButton>
)
