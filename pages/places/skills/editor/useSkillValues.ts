import { useSyncExternalStore } from "react"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useIsLoaded } from "../../../service/kept/index.ts"
import { areSkillValuesEqual, type SkillFormValues } from "../files/SkillFormValues.ts"
import { skillDrafts, type SkillDraft, type SkillDrafts } from "./skillDrafts.ts"

/** What was written in the open workspace and not saved. Null until it is there. */
export function useSkillDrafts(): SkillDrafts | null {
  const drafts = skillDrafts(useAuthenticatedSession().session)
  return useIsLoaded(drafts) ? drafts : null
}

export interface SkillBeginning<Version extends SkillDraft["version"] = number> {
  readonly values: SkillFormValues
  /** The saved version that the values change; 0 for a new skill. */
  readonly version: Version
}

export interface SkillValues<Version extends SkillDraft["version"]>
  extends SkillBeginning<Version>, Pick<SkillDraft, "location"> {
  readonly isChanged: boolean
  readonly change: (change: (values: SkillFormValues) => SkillFormValues) => void
}

/** What an editor shows: what it began with, or what was written since. */
export function useSkillValues<Version extends SkillDraft["version"]>(
  drafts: SkillDrafts,
  draftKey: string,
  beginning: SkillBeginning<Version>
): SkillValues<Version> {
  // A key stands for skills of the service or for those of this machine, which count their versions alike.
  const readDraft = () =>
    drafts.read(draftKey) as (SkillDraft & SkillBeginning<Version>) | undefined
  const draft = useSyncExternalStore(drafts.subscribe, readDraft)
  const change = (change: (values: SkillFormValues) => SkillFormValues): void => {
    // Two changes may come before the page is drawn again.
    const last = readDraft() ?? beginning
    const values = change(last.values)
    const location = readDraft()?.location
    const isBeginning = !location && areSkillValuesEqual(values, beginning.values)
    if (isBeginning) drafts.forget(draftKey)
    else drafts.write(draftKey, { values, version: last.version, location })
  }
  return { ...(draft ?? beginning), isChanged: draft !== undefined, change }
}
