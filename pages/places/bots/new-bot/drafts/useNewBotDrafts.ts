/*
 * Keeps the unfinished descriptions of new bots, one in free words and one per changed template,
 * as a single record in a store that goes with the session. The hook reads that record through
 * `useSyncExternalStore` and falls back to fresh drafts made from a face key where nothing is
 * stored. Writes go through `change`, which builds on the record as it is at that moment. Once a
 * bot is hired, `startAnew` sets a new face key and drops the stored draft if it still is what was
 * hired.
 */
import { useCallback, useMemo, useState, useSyncExternalStore } from "react"
import { z } from "zod"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import { useSession } from "../../../../service/account/index.ts"
import { keepInMemory, kept } from "../../../../service/kept/index.ts"
import type { ChonkTemplate } from "../templates/chonkTemplates.ts"
import { newKivetDraft, newKivetPageDraft, type NewKivetDraft } from "./newKivetDraft.ts"
import { templateDraftOf, type TemplateDraft } from "./templateDraft.ts"

const shared = { faceKey: z.string(), name: z.string(), updateCadence: z.string() }
const draftsSchema = z.object({
  scratch: z.object({ ...shared, role: z.string(), assignment: z.string() }).nullable(),
  /** By template, those that somebody has changed. */
  templates: z.record(z.string(), z.object({ ...shared, values: z.record(z.string(), z.string()) }))
})
type Drafts = Readonly<z.infer<typeof draftsSchema>>

/** The bots that somebody has begun to describe. */
const newBotDrafts = kept("new bots", draftsSchema, { limit: 1, days: 30 })

const KEY = "new bot"
/**
 * One object for all reads: a new one on each call would look like a change to
 * `useSyncExternalStore` and make it render without end.
 */
const NOTHING: Drafts = { scratch: null, templates: {} }

export interface NewBotDrafts {
  readonly isLoaded: boolean
  readonly scratch: NewKivetDraft
  readonly changeScratch: (draft: NewKivetDraft) => void
  readonly templateDraftFor: (template: ChonkTemplate) => TemplateDraft
  readonly changeTemplate: (template: ChonkTemplate, draft: TemplateDraft) => void
  /** Once it is hired, the next one begins with nothing. What was written meanwhile, or beside it, stays. */
  readonly startAnew: (
    target: ChonkTemplate["id"] | "scratch",
    hired: NewKivetDraft | TemplateDraft
  ) => void
}

/** They outlast the page and the app. Fresh ones have a name where `listed` is known. */
export function useNewBotDrafts(listed: readonly ListedKivet[] | null): NewBotDrafts {
  const session = useSession()?.session
  const entries = session ? newBotDrafts(session) : null
  // Memoised, since without a session each render would otherwise ask for another store in memory.
  const drafts = useMemo(() => entries ?? keepInMemory<Drafts>(), [entries])
  const isLoaded = useSyncExternalStore(drafts.subscribe, drafts.isLoaded)
  const { scratch, templates } = useSyncExternalStore(
    drafts.subscribe,
    () => drafts.read(KEY) ?? NOTHING
  )
  const [faceKeys, setFaceKeys] = useState<Readonly<Record<string, string>>>({})
  const [firstKey] = useState(() => crypto.randomUUID())
  // A hire may end long after the words that it was asked for with have changed.
  const change = useCallback(
    (next: (last: Drafts) => Drafts) => drafts.write(KEY, next(drafts.read(KEY) ?? NOTHING)),
    [drafts]
  )
  // A target that has not been hired yet builds on the key of this mount, so its fresh draft keeps
  // its face from render to render without being stored.
  const faceKeyOf = (target: string): string => faceKeys[target] ?? `${firstKey} ${target}`
  const scratchKey = faceKeyOf("scratch")
  const freshScratch = useMemo(
    () => (listed ? newKivetPageDraft(scratchKey, listed) : newKivetDraft(scratchKey)),
    [listed, scratchKey]
  )
  return {
    isLoaded,
    scratch: scratch ?? freshScratch,
    changeScratch: (draft) => change((last) => ({ ...last, scratch: draft })),
    templateDraftFor: (template) =>
      templates[template.id] ?? templateDraftOf(template, faceKeyOf(template.id)),
    changeTemplate: ({ id }, draft) =>
      change((last) => ({ ...last, templates: { ...last.templates, [id]: draft } })),
    startAnew(target, hired) {
      // Needed even if nothing was stored: an untouched draft is made from this key, so a new key
      // is what sets the next one apart.
      setFaceKeys((last) => ({ ...last, [target]: crypto.randomUUID() }))
      change((last) => {
        const written = target === "scratch" ? last.scratch : last.templates[target]
        // If "Pip" was hired and the stored draft has since been renamed "Juno", the two differ
        // and the record stays.
        if (!isEqual(written, hired)) return last
        return target === "scratch"
          ? { ...last, scratch: null }
          : { ...last, templates: without(last.templates, target) }
      })
    }
  }
}

const without = <Value>(record: Readonly<Record<string, Value>>, name: string) =>
  Object.fromEntries(Object.entries(record).filter(([key]) => key !== name))
