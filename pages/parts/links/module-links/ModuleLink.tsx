/*
 * Renders a link that is followed by script and not by the browser. On each render
 * `moduleLinkTarget` sorts the address into a URL, a home path or nothing, and what cannot be
 * opened becomes plain text. A click passes the URL to `openUri`; if that answers
 * "commands-available", a menu for the address opens beside the link.
 */
import { useState, type ComponentProps, type MouseEvent } from "react"
import { isHomeLink } from "#shared/desktop/links/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { useHomeFolderUrl } from "../local-files/localFileQueries.ts"
import { useModuleLinkCommands, type LinkClickSource } from "../opening/UriCommands.ts"
import { useOpenUriWith } from "../opening/useOpenUriWith.ts"
import { moduleLinkTarget } from "./moduleLinkTarget.ts"
import { UriCommandMenu } from "./UriCommandMenu.tsx"

export interface ModuleLinkProps extends Pick<
  ComponentProps<"a">,
  "className" | "onClick" | "children"
> {
  readonly href: string
  readonly source: LinkClickSource
}

/** A link to a file, a page or another program. What leads nowhere is text. */
export function ModuleLink({ href, source, className, onClick, children }: ModuleLinkProps) {
  const commands = useModuleLinkCommands()
  const opensFiles = commands?.canOpenFiles ?? false
  // The lookup runs only for a home link where the commands bring no home of their own. It gives
  // undefined while it is under way.
  const foundHome = useHomeFolderUrl(opensFiles && !commands?.home && isHomeLink(href))
  const home = commands?.home ?? foundHome
  const { openUri } = useOpenUriWith(commands, source, "toast")
  const t = useTranslations("Code.session.thread.uri_link")
  const [menuUrl, setMenuUrl] = useState<URL | null>(null)

  const target = moduleLinkTarget(href, { opensFiles, workspace: commands?.workspace, home })
  // `moduleLinkTarget` gives a `file:` URL for a path such as `C:\a\b.ts` even when files may not
  // be opened, so that is decided here.
  const isClosedFile = target.kind === "url" && target.url.protocol === "file:" && !opensFiles
  if (target.kind === "none" || isClosedFile) return <span className={className}>{children}</span>

  const follow = async (event: MouseEvent): Promise<void> => {
    // The caller's `onClick` runs first and can keep the click for itself with `preventDefault`.
    if (event.defaultPrevented) return
    event.preventDefault()
    if (target.kind === "home") {
      // While the home folder is still unknown the click does nothing. Once it is known, or known
      // to be missing, a path like `~/../x` gets a message.
      if (home !== undefined) toast.error(t("unsupported", { scheme: "file:" }))
      return
    }
    const invertTarget = event.button === 1 || event.ctrlKey || event.metaKey
    try {
      const result = await openUri(target.url, { invertTarget })
      // The menu is mounted open and goes away when it closes, so the next click starts a new one.
      if (result === "commands-available") setMenuUrl(target.url)
    } catch (error) {
      logFailure("Failed to open a link", { error })
      toast.error(t("open_error"))
    }
  }
  return (
    <>
      <a
        href={target.kind === "url" ? target.url.href : href}
        className={className}
        onClick={(event) => {
          onClick?.(event)
          void follow(event)
        }}
        onAuxClick={(event) => {
          // The middle button fires `auxclick` and not `click`. The right button fires it too and
          // is left to the context menu.
          if (event.button === 1) void follow(event)
        }}
      >
        {children}
      </a>
      {menuUrl && (
        <UriCommandMenu
          source={source}
          url={menuUrl}
          defaultOpen
          onClose={() => setMenuUrl(null)}
          trigger={<span aria-hidden tabIndex={-1} />}
        />
      )}
    </>
  )
}
