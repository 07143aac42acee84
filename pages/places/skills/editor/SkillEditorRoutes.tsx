/*
 * Loads what the editor needs for a new skill or an existing one, and shows a loader until the
 * drafts, and for an existing one the skill, are there. Both routes hand the editor a draft key
 * and a beginning that stays the same object between renders. A new skill turns into a saved one
 * within the same mounted editor, and only then does the address change to its own page.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo, useState } from "react"
import { flushSync } from "react-dom"
import type { SkillWithText } from "#shared/service/skills.ts"
import { SivoLoaderCentered } from "../../../base/design-system/index.ts"
import {
  useAppNavigationActions,
  useAppNavigationLocationGetter,
  useRequiredRouteStringParam
} from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { RouteErrorScreen, throwIfRouteReadRefused } from "../../../service/routes/index.ts"
import { emptySkill } from "../files/SkillFormValues.ts"
import { clearSkillImportDraft, readSkillImportDraft } from "../overview/importDraft.ts"
import { skillRead } from "../reads.ts"
import { getSkillPath, NEW_SKILL_PATH, SKILLS_PATH } from "../skillPaths.ts"
import { findNewSkill, type SkillDrafts } from "./skillDrafts.ts"
import { SkillEditor } from "./SkillEditor.tsx"
import { getEditorKey } from "./skillEditorMode.ts"
import { useSkillDrafts, type SkillBeginning } from "./useSkillValues.ts"

/** Writes a new skill: what was imported, or else what was left unsaved. */
export function NewSkillRoute() {
  const drafts = useSkillDrafts()
  return drafts ? <NewSkill drafts={drafts} /> : <SivoLoaderCentered />
}

function NewSkill({ drafts }: { readonly drafts: SkillDrafts }) {
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  // Worked out once, on mounting. Later the import and the draft are cleared, and reading them
  // again would give the editor another key and another beginning.
  const [{ editor, beginning }] = useState(() => {
    const imported = readSkillImportDraft()
    const initialValuesKey = imported?.key ?? findNewSkill(drafts)
    return {
      editor: { type: "create", initialValuesKey } as const,
      beginning: { values: imported?.values ?? emptySkill, version: 0 }
    }
  })
  // What is written until the page of the saved skill is there belongs to that one already.
  const [saved, setSaved] = useState<SkillWithText | null>(null)
  const newKey = getEditorKey(editor)
  // The stored import is cleared only if it is the one this page began with. One with another key
  // is left for the page that will open it.
  const forget = (): void => {
    drafts.forget(newKey)
    if (readSkillImportDraft()?.key === editor.initialValuesKey) clearSkillImportDraft()
  }
  return (
    <SkillEditor
      drafts={drafts}
      editor={editor}
      draftKey={saved ? getEditorKey({ type: "edit", skillId: saved.skillId }) : newKey}
      beginning={useMemo(() => (saved ? toBeginning(saved) : beginning), [saved, beginning])}
      skill={saved}
      onSaved={(skill) => {
        // The editor must already be on the key of the saved skill when the draft under the new
        // key goes. With an ordinary state update it could render once more under the old key,
        // with its draft gone.
        flushSync(() => setSaved(skill))
        forget()
        // Whoever went elsewhere while the save was running is not pulled back.
        if (getLocation().pathname === NEW_SKILL_PATH) replace(getSkillPath(skill.skillId))
      }}
      onDiscard={() => {
        forget()
        replace(SKILLS_PATH)
      }}
    />
  )
}

/** Changes a skill, or shows it to those who may not. */
export function SkillRoute() {
  const skillId = useRequiredRouteStringParam("skillId")
  // The key gives each skill its own editor, so the open file and the shown problems of one do not
  // carry over to the next.
  return <SkillPage key={skillId} skillId={skillId} />
}

export function SkillPage({ skillId }: { readonly skillId: string }) {
  const drafts = useSkillDrafts()
  const read = skillRead(procedureUtils, skillId)
  const { data: skill, isError, isFetching, refetch } = useQuery(read, queryClient)
  // Made anew only when the query delivers another skill object, as the editor asks for the same
  // object for the same text.
  const beginning = useMemo(() => skill && toBeginning(skill), [skill])
  // An error counts only while there is no skill. If a later read fails, the editor stays with
  // what it has.
  if (!skill && isError) {
    // Comes first, so that a refusal is thrown onwards instead of ending in a screen that offers
    // to try again.
    throwIfRouteReadRefused(queryClient, read.queryKey)
    return <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
  }
  if (!skill || !beginning || !drafts) return <SivoLoaderCentered />
  const editor = { type: "edit", skillId } as const
  const draftKey = getEditorKey(editor)
  return (
    <SkillEditor
      drafts={drafts}
      editor={editor}
      draftKey={draftKey}
      beginning={beginning}
      skill={skill}
      onDiscard={() => drafts.forget(draftKey)}
    />
  )
}

const toBeginning = ({
  title,
  description,
  otherFields,
  body,
  assets,
  version
}: SkillWithText): SkillBeginning => ({
  values: { title, description, otherFields, body, assets },
  version
})
