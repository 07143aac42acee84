/*
 * Builds the ProseMirror mark spec for links. An address passes `sanitizeMarkdownUrl` with the
 * same `allowUrl` twice, once when HTML is parsed and once when the mark is rendered, so both
 * directions follow one rule.
 */
import type { MarkSpec } from "prosemirror-model"
import { isNonWebAbsoluteUrl, sanitizeMarkdownUrl } from "#engines/markdown/index.ts"

/** "module": links of other apps are buttons, which the surface around the text opens. */
export type LinkRenderMode = "default" | "module"

/** Accepts addresses beyond the safe ones. */
export type AllowUrl = (url: string) => boolean

export function createLinkMarkSpec(renderMode: LinkRenderMode, allowUrl?: AllowUrl): MarkSpec {
  return {
    attrs: { href: { validate: "string" }, title: { default: null, validate: "string|null" } },
    inclusive: false,
    parseDOM: [
      {
        tag: "a[href]",
        getAttrs(link) {
          const href = sanitizeMarkdownUrl(link.getAttribute("href"), allowUrl)
          // `false` makes ProseMirror treat the rule as not matching, so the text is kept without
          // a link.
          return href !== null && { href, title: link.getAttribute("title") }
        }
      }
    ],
    toDOM({ attrs }) {
      const { href, title } = attrs as { href: string; title: string | null }
      // Marks made by a command or read from JSON never went through `parseDOM`, so the address is
      // checked here too.
      const safeHref = sanitizeMarkdownUrl(href, allowUrl)
      if (safeHref === null) return ["span", 0]
      if (renderMode === "module" && isNonWebAbsoluteUrl(safeHref)) {
        return ["button", { type: "button", "data-module-link-href": safeHref, title }, 0]
      }
      return ["a", { href: safeHref, title, target: "_blank", rel: "noopener noreferrer" }, 0]
    }
  }
}
