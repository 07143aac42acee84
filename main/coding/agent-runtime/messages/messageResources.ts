/*
 * Resolves what messages refer to into records that a page can show. Resources are grouped by
 * target, each group is resolved side by side with the others, and the answers are merged into one
 * record keyed by id or address. Only an attachment can come out as available: it has to be found
 * in the history or the queue of the state, and a url has to be had for it. The same search
 * through the state also tells which files are missing from it.
 */
import { UserDisplayContentSchema } from "#shared/desktop/agent-runtime/content.ts"
import type { ResolvedResource } from "#shared/service/code/content.ts"
import {
  DISPLAY_CONTENT_ANNOTATION,
  PersistedAttachmentSchema,
  type PersistedAttachment
} from "../input/displayContent.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"

type ResourceState = Pick<AppServerPublicState, "history" | "turnQueue">
type Target = ResolvedResource["kind"]

/** Something that a message names and does not carry. */
export type MessageResource =
  | { readonly id: string; readonly target: Target }
  | { readonly type: "resource_link"; readonly uri: string }

/** Where a page finds a file. No value when it is gone. */
export type AttachmentUrl = (fileId: string) => Promise<string | null | undefined>

interface TargetRequest {
  readonly target: Target
  readonly ids: ReadonlySet<string>
  readonly attachmentUrl: AttachmentUrl | undefined
}

/** What pages can show in the place of each, by its id or address. */
export async function messageResourcesFromAppServerState(
  state: ResourceState,
  resources: readonly MessageResource[],
  attachmentUrl?: AttachmentUrl
): Promise<Record<string, ResolvedResource>> {
  const links: ResolvedResource[] = []
  const targets = new Map<Target, Set<string>>()
  for (const resource of resources) {
    if ("uri" in resource) {
      // A link is answered at once, with its address as the id.
      links.push({ kind: "attachment", id: resource.uri, status: "unavailable" })
    } else {
      // The set drops an id that is named twice, so the url of a file is asked for once per call.
      targets.set(resource.target, (targets.get(resource.target) ?? new Set()).add(resource.id))
    }
  }
  const resolved = await Promise.all(
    [...targets].map(([target, ids]) =>
      resolveTargetMessageResources(state, { target, ids, attachmentUrl })
    )
  )
  // All targets share one set of keys. Where two records have the same id the later one stays, and
  // links come last.
  return Object.fromEntries(
    [...resolved.flat(), ...links].map((resource) => [resource.id, resource])
  )
}

/** Connectors and skills belong to the cloud: a session of this machine has nothing to find them by. */
export async function resolveTargetMessageResources(
  state: ResourceState,
  request: TargetRequest
): Promise<ResolvedResource[]> {
  if (request.target === "attachment") return resolveAttachmentMessageResources(state, request)
  return [...request.ids].map((id) => ({ kind: request.target, id, status: "unavailable" }))
}

export async function resolveAttachmentMessageResources(
  state: ResourceState,
  { ids, attachmentUrl }: Pick<TargetRequest, "ids" | "attachmentUrl">
): Promise<ResolvedResource[]> {
  const known = attachmentsInState(state, ids)
  return Promise.all(
    [...ids].map(async (id): Promise<ResolvedResource> => {
      const attachment = known.get(id)
      // For a file that the state does not know, no url is asked for. A missing attachmentUrl, or
      // one that gives null or nothing, makes the file unavailable, whereas a rejected promise
      // rejects the whole call.
      const url = attachment && (await attachmentUrl?.(id))
      if (!url) return { kind: "attachment", id, status: "unavailable" }
      const { name, mimeType, size } = attachment
      return { kind: "attachment", id, status: "available", url, display: { name, mimeType, size } }
    })
  )
}

/** Files that the state does not know, though older history might. */
export function messageResourcesMissingFrom(
  state: ResourceState,
  resources: readonly MessageResource[]
): MessageResource[] {
  const isFile = (resource: MessageResource) =>
    "target" in resource && resource.target === "attachment"
  // Ids of other targets get in here too; the filter below keeps only files.
  const ids = new Set(resources.flatMap((resource) => ("id" in resource ? [resource.id] : [])))
  const known = attachmentsInState(state, ids)
  return resources.filter(
    (resource) => isFile(resource) && "id" in resource && !known.has(resource.id)
  )
}

/** Of messages, then of those that wait for their turn. */
export function attachmentsInState(
  { history, turnQueue }: ResourceState,
  attachmentIds: ReadonlySet<string>
): ReadonlyMap<string, PersistedAttachment> {
  // Display content of the history is taken as it stands, while that of queued entries lies in an
  // annotation of unknown shape and is parsed first.
  const parts = [
    ...history.entries.flatMap((entry) =>
      entry.type === "message" ? (entry.userDisplayContent?.content ?? []) : []
    ),
    ...(turnQueue?.items ?? []).flatMap(({ entries }) =>
      entries.flatMap(({ annotations }) => displayPartsOf(annotations[DISPLAY_CONTENT_ANNOTATION]))
    )
  ]
  const attachments = parts
    .map((part) => PersistedAttachmentSchema.safeParse(part).data)
    .filter((attachment) => attachment !== undefined)
  // Of two attachments with one file id the later stays, so the queue wins over the history.
  return new Map(
    attachments
      .filter(({ fileId }) => attachmentIds.has(fileId))
      .map((attachment) => [attachment.fileId, attachment])
  )
}

/**
 * An annotation that is absent or does not fit the schema gives no parts.
 */
const displayPartsOf = (value: unknown) =>
  UserDisplayContentSchema.safeParse(value).data?.content ?? []
