import { useContext, type MouseEvent } from "react"
import { isWebUrl } from "#shared/desktop/links/index.ts"
import { ModuleLink, moduleLinkTarget, useModuleLinkCommands } from "../../links/index.ts"
import type { MarkdownElementProps } from "../../markdown/index.ts"
import { useDocumentFolder } from "./DocumentFolder.tsx"
import { PreviewWebLinkContext } from "./PreviewLinks.ts"

/** A link in a document: to a place in it, to a file beside it, or to a web page. */
export function MarkdownLink({
  node: _node,
  href = "",
  title,
  children,
  ...linkProps
}: MarkdownElementProps<"a">) {
  const renderWebLink = useContext(PreviewWebLinkContext)
  const folder = useDocumentFolder()
  const opensFiles = useModuleLinkCommands()?.canOpenFiles ?? false
  if (href.startsWith("#")) {
    return (
      <a href={href} title={title} onClick={showPlace}>
        {children}
      </a>
    )
  }
  const target = moduleLinkTarget(href, { opensFiles, workspace: folder })
  if (target.kind !== "url") return <span title={title ?? href}>{children}</span>
  const { url } = target
  if (renderWebLink && isWebUrl(url)) {
    return renderWebLink({ ...linkProps, href: url.href, title: title ?? url.href, children })
  }
  return (
    <ModuleLink href={url.href} source="chat_link">
      {children}
    </ModuleLink>
  )
}

/** The address in the window is the app's own. */
function showPlace(event: MouseEvent<HTMLAnchorElement>): void {
  event.preventDefault()
  const { hash } = event.currentTarget
  // Other tabs may show a document with the same heading.
  const document = event.currentTarget.closest(".markdown")?.parentElement
  const places = [...(document?.querySelectorAll("[id]") ?? [])]
  places.find(({ id }) => new URL(`#${id}`, location.href).hash === hash)?.scrollIntoView()
}
