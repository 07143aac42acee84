/*
 * Renders one Markdown document of a project: the front matter is split off and the body goes to
 * the shared renderer. The renderer creates the link and picture components itself and hands them
 * only the element's props, so the document's own path reaches them through a context. Both
 * resolve their address against that path. A link with a resolved path opens that document as a
 * panel tab, and a picture is read from the drive; anything else falls back to the room's link or
 * to plain text.
 */
import { createContext, useContext, useMemo } from "react"
import { splitFrontMatter } from "#shared/helpers/front-matter/splitFrontMatter.ts"
import { SivoHoverCardGroup } from "../../../../base/design-system/index.ts"
import { pathBeside } from "../../../../bots/documents/index.ts"
import { isRoomHref, useDriveImage } from "../../../../bots/projects/index.ts"
import {
  SivoQuorvelMarkdown,
  type MarkdownComponents,
  type MarkdownElementProps
} from "../../../../parts/markdown/index.ts"
import { useRoomHost } from "../../page/RoomHost.tsx"
import { roomComponents, useProjectDocLinks } from "../../room/RoomText.tsx"
import { useOpenProjectPanel } from "../useOpenProjectPanel.ts"

/** Of the document, among the project's own. Null where it lies nowhere. */
const DocumentPathContext = createContext<string | null>(null)

interface MarkdownBodyProps {
  readonly path: string | null
  readonly text: string
}

/** A document. Its links and pictures find the files beside it. */
export function MarkdownBody({ path, text }: MarkdownBodyProps) {
  const transforms = useProjectDocLinks()
  const { body } = useMemo(() => splitFrontMatter(text), [text])
  return (
    <DocumentPathContext value={path}>
      <SivoHoverCardGroup>
        <div className="mx-auto max-w-measure p-6 wrap-anywhere">
          <SivoQuorvelMarkdown
            components={components}
            unstable_transforms={transforms}
            allowUrl={isRoomHref}
          >
            {body}
          </SivoQuorvelMarkdown>
        </div>
      </SivoHoverCardGroup>
    </DocumentPathContext>
  )
}

function DocumentLink({ href, children, ...props }: MarkdownElementProps<"a">) {
  const open = useOpenProjectPanel()
  const path = pathBeside(useContext(DocumentPathContext), href)
  const RoomLink = roomComponents["a"]!
  return path === null ? (
    <RoomLink href={href} {...props}>
      {children}
    </RoomLink>
  ) : (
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

function DocumentPicture({ src, alt }: MarkdownElementProps<"img">) {
  const { projectId } = useRoomHost()
  const path = pathBeside(useContext(DocumentPathContext), src)
  // Hooks must run on every render, so this one is called without a path too; the third argument
  // tells it whether there is a path at all.
  const picture = useDriveImage(projectId, path ?? "", path !== null)
  // Until there is a source, the alternative text stands in. An empty alt counts as missing here,
  // so the raw address is shown instead.
  return picture.src ? (
    <img src={picture.src} alt={alt} className="max-w-full" />
  ) : (
    <span className="text-muted">{alt || src}</span>
  )
}

/**
 * The spread comes first, so the two entries after it replace the room's own link and picture.
 * Building this once at module level gives the renderer the same object on every render.
 */
const components: MarkdownComponents = { ...roomComponents, a: DocumentLink, img: DocumentPicture }
