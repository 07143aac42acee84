import { z } from "zod"
import { PageStore } from "../../../service/account-change/index.ts"
import { kept, type Entries } from "../../../service/kept/index.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"

const valuesSchema: z.ZodType<SkillFormValues> = z.object({
  title: z.string(),
  description: z.string(),
  otherFields: z.string().optional(),
  body: z.string(),
  assets: z.record(z.string(), z.string())
})

const draftSchema = z.object({
  values: valuesSchema,
  /** The saved version that it changes; 0 for a new skill. Those of this machine have a text. */
  version: z.union([z.number(), z.string()]),
  /** Where a new skill of this machine shall lie, once somebody has chosen it. */
  location: z
    .object({ projectId: z.string().nullable(), directoryPath: z.string().nullable() })
    .optional()
})

/** What somebody has written of a skill and not saved. */
export type SkillDraft = Readonly<z.infer<typeof draftSchema>>

/** By the keys of their editors. Leaving an editor, or the app, loses nothing. */
export const skillDrafts = kept("skills", draftSchema, { limit: null })

export type SkillDrafts = Entries<SkillDraft>

/** Once `values` are saved, only what was written since is left to save, in the editor of the saved skill. */
export function settleSkillDraft(
  drafts: SkillDrafts,
  draftKey: string,
  values: SkillFormValues,
  saved: { readonly key: string; readonly version: SkillDraft["version"] }
): void {
  const newest = drafts.read(draftKey)
  const openPath = openSkillFiles.get()[draftKey]
  if (openPath !== undefined) rememberOpenFile(saved.key, openPath)
  if (newest === undefined || newest.values === values) drafts.forget(saved.key)
  else drafts.write(saved.key, { values: newest.values, version: saved.version })
}

/** The key of the new skill that was written last and waits to be saved; undefined for a blank one. */
export function findNewSkill(drafts: SkillDrafts): number | undefined {
  const [key] = drafts.find("create:").at(-1) ?? []
  return key === undefined || Number.isNaN(Number(key)) ? undefined : Number(key)
}

/** By editor, the file that was open last. */
const openSkillFiles = new PageStore<Readonly<Record<string, string>>>({})

export const readOpenFile = (editorKey: string): string | undefined =>
  openSkillFiles.get()[editorKey]

export const rememberOpenFile = (editorKey: string, path: string): void =>
  openSkillFiles.set({ ...openSkillFiles.get(), [editorKey]: path })
