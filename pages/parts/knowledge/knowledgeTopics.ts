import type { ChunkOf } from "#shared/records/chat/index.ts"
import {
  KNOWLEDGE_BASE_ROOT_PATH,
  KNOWLEDGE_ENTRYPOINT_FILE_NAME
} from "#shared/records/knowledge/paths.ts"
import { parseKnowledgeBaseLinkHref } from "./parseKnowledgeBaseLinkHref.ts"

/** A document, by its absolute path. */
export interface KnowledgeTarget {
  readonly path: string
}

/** The first document of the topic in that folder. */
export const getKnowledgeTopicTarget = (slug: string): KnowledgeTarget => ({
  path: `${KNOWLEDGE_BASE_ROOT_PATH}/${slug}/${KNOWLEDGE_ENTRYPOINT_FILE_NAME}`
})

/** Null for whatever is not the first document of a topic. */
export function parseKnowledgeTopicTarget({ path }: KnowledgeTarget): KnowledgeTarget | null {
  const target = parseKnowledgeBaseLinkHref(path)
  const [, fileName, ...rest] = target?.relativePath.split("/") ?? []
  return target && fileName === KNOWLEDGE_ENTRYPOINT_FILE_NAME && rest.length === 0
    ? { path: target.path }
    : null
}

/** The first document of the topic to which a document belongs. Null outside the knowledge base. */
export function resolveKnowledgeTopicTarget({ path }: KnowledgeTarget): KnowledgeTarget | null {
  const [slug] = parseKnowledgeBaseLinkHref(path)?.relativePath.split("/") ?? []
  return slug ? parseKnowledgeTopicTarget(getKnowledgeTopicTarget(slug)) : null
}

/** What stands for a topic in a message. Null unless the target is one. */
export function createKnowledgeTopicInlineTagChunk({
  description,
  label,
  target
}: {
  readonly description: string
  readonly label: string
  readonly target: KnowledgeTarget
}): ChunkOf<"inline_tag"> | null {
  const topic = parseKnowledgeTopicTarget(target)
  return (
    topic && {
      type: "inline_tag",
      subType: "knowledge_topic",
      contentType: "inline-option",
      label,
      description,
      value: topic.path,
      iconName: "",
      iconSrc: ""
    }
  )
}
