import {
  isNonWebAbsoluteUrl,
  isSafeMarkdownUrl,
  sanitizeMarkdownUrl
} from "#engines/markdown/index.ts"
import { isSpecialUri } from "./specialUriContentChunks.ts"

/**
 * Whether no page can follow a link of an answer: it leads to another program, or to a file. "/libraries" is
 * a page of the app, but where files can be opened it is one of them.
 */
export function isDesktopLink(url: string, canOpenFiles: boolean): boolean {
  if (isNonWebAbsoluteUrl(url)) {
    const isHarmless = sanitizeMarkdownUrl(url, () => true) !== null
    return isHarmless && !isSafeMarkdownUrl(url) && !isSpecialUri(url)
  }
  const isPath = !URL.canParse(url) && !/^(?:[#?]|\/\/|$)/.test(url)
  return isPath && (canOpenFiles || !url.startsWith("/"))
}
