/*
 * Makes the first content of a chat out of the document open in the reader: one chip that stands
 * for its topic, not for the document itself.
 */
import {
  createKnowledgeTopicInlineTagChunk,
  resolveKnowledgeTopicTarget,
  type KnowledgeTarget
} from "../../../parts/knowledge/index.ts"
import { contentChunkExtendedToEditorContent } from "../content/contentChunks.ts"
import type { EditorContent } from "../content/EditorContent.ts"

/** What the knowledge reader shows. */
export interface KnowledgeReaderNode {
  readonly type: "page" | "file"
  readonly document: {
    readonly presentation: {
      readonly title: string
      readonly description?: string | null
      readonly breadcrumbs: readonly { readonly label: string; readonly path: readonly string[] }[]
    }
    /** Begins with the folder of the topic. */
    readonly routePath: readonly string[]
    readonly target: KnowledgeTarget
  }
}

/** Begins a work chat about the topic of a document. */
export function buildWorkLandingKnowledgeReaderMessage({
  type,
  document: { presentation, routePath, target }
}: KnowledgeReaderNode): EditorContent {
  const topic = resolveKnowledgeTopicTarget(target)
  // Both checks throw before a chip is made, so a caller needs a target within a topic and a route
  // path that is not empty.
  if (!topic) throw new Error(`Knowledge document is outside a topic: ${target.path}`)
  const [slug] = routePath
  if (!slug) throw new Error(`Knowledge document has no topic path: ${target.path}`)
  const isEntryPoint = target.path === topic.path
  // A path of one part is the topic's own folder; deeper breadcrumbs lie below it.
  const breadcrumb = presentation.breadcrumbs.find(({ path }) => path.length === 1)
  // An empty title or label falls through `||` to the next choice, while `??` lets an empty
  // description stay empty.
  const chip = createKnowledgeTopicInlineTagChunk({
    target: topic,
    label: (isEntryPoint && presentation.title) || breadcrumb?.label || slug,
    description: isEntryPoint && type === "page" ? (presentation.description ?? slug) : slug
  })
  return contentChunkExtendedToEditorContent(chip ? [chip] : [])
}
