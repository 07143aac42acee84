import {
  mapPhrasingOutsideLinks,
  type InlineCode,
  type Link,
  type MarkdownTransform,
  type PhrasingNode
} from "#engines/markdown/index.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { PROJECTS_FOLDER } from "../../documents/index.ts"
import { parseProjectFileUri } from "../files/roomFiles.ts"
import { documentHref } from "./roomLinks.ts"

/**
 * Bots write of a project's files in links and in code. Both open the file: `folder` is the project's own, and
 * other projects' files stay what they are.
 */
export const projectDocLinks = (folder: string): readonly MarkdownTransform[] => [
  {
    parentTypes: ["paragraph", "heading", "tableCell", "emphasis", "strong", "delete"],
    childTypes: ["link"],
    transformChild(child) {
      const path = projectDocPathOfHref((child as Link).url, folder)
      return path === null ? null : ({ ...child, url: documentHref(path) } as Link)
    }
  },
  {
    parentTypes: ["paragraph", "heading", "tableCell"],
    transform: (children) =>
      mapPhrasingOutsideLinks(children as readonly PhrasingNode[], (node) =>
        node.type === "inlineCode" ? rootedSpanLink(node, folder) : null
      ) ?? children
  }
]

/** Null for what leads elsewhere. */
export function projectDocPathOfHref(href: string, folder: string): string | null {
  const file = parseProjectFileUri(href)
  if (file) return file.folder === folder ? file.path : null
  try {
    return pathBelow(decodeURIComponent(href), folder)
  } catch {
    return null
  }
}

/** From the folder of all projects on, as bots see it. */
function pathBelow(path: string, folder: string): string | null {
  const start = `${PROJECTS_FOLDER}/${folder}/`
  const rooted = path.replace(/^\.?\//, "")
  const below = rooted.startsWith(start) ? rooted.slice(start.length) : ""
  return isDocumentsPath(below) ? below : null
}

function rootedSpanLink(code: InlineCode, folder: string): readonly PhrasingNode[] | null {
  const path = pathBelow(code.value, folder)
  return path === null ? null : [{ type: "link", url: documentHref(path), children: [code] }]
}
