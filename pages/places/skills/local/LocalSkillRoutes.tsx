/*
 * Puts the editor on two routes, one for a new skill and one for an existing skill. Both show a
 * loader until the drafts are there. The second takes name and place from the address, reads the
 * skill and turns it into the beginning that the editor compares with. Once a new skill is saved,
 * its route gives way to the address of that skill.
 */
import { useMemo } from "react"
import { SivoLoaderCentered } from "../../../base/design-system/index.ts"
import {
  useAppNavigationActions,
  useAppNavigationSelector,
  useRequiredRouteStringParam
} from "../../../service/navigation/index.ts"
import { RouteErrorScreen } from "../../../service/routes/index.ts"
import { useSkillDrafts } from "../editor/useSkillValues.ts"
import { SKILLS_PATH } from "../skillPaths.ts"
import { LocalSkillEditor, newLocalSkill } from "./LocalSkillEditor.tsx"
import {
  getLocalSkillPath,
  readSkillLocation,
  wholeMachine,
  type SkillLocation
} from "./localSkillPaths.ts"
import { useAskToDeleteLocalSkill } from "./useAskToDeleteLocalSkill.ts"
import { useLocalSkill } from "./useLocalSkill.ts"

/** Writes a new skill for the agents on this machine. */
export function NewLocalSkillRoute() {
  const drafts = useSkillDrafts()
  // The address is replaced, not pushed, so that going back does not lead to the form of a skill
  // that is already saved.
  const { replace } = useAppNavigationActions()
  if (!drafts) return <SivoLoaderCentered />
  return (
    <LocalSkillEditor
      // Where it will lie is chosen beside the text, which stays the same.
      editor={{ type: "local-create", ...wholeMachine }}
      drafts={drafts}
      beginning={newLocalSkill}
      skill={null}
      onSaved={(skill) => replace(getLocalSkillPath(skill))}
      onDiscard={() => replace(SKILLS_PATH)}
    />
  )
}

/**
 * The key covers name and query, so another skill gets a fresh editor and does not inherit the
 * open file or shown messages.
 */
export function LocalSkillRoute() {
  const name = useRequiredRouteStringParam("skillName")
  const queryString = useAppNavigationSelector((place) => place.queryString)
  return (
    <LocalSkillPage
      key={`${name}?${queryString}`}
      name={name}
      location={readSkillLocation(queryString)}
    />
  )
}

interface LocalSkillPageProps {
  readonly name: string
  readonly location: SkillLocation
}

export function LocalSkillPage({ name, location }: LocalSkillPageProps) {
  const drafts = useSkillDrafts()
  const { replace } = useAppNavigationActions()
  const { data: skill, isError, isFetching, refetch } = useLocalSkill(location, name)
  const askToDelete = useAskToDeleteLocalSkill(() => replace(SKILLS_PATH))
  // Made anew only when the skill read is another object, since the editor needs the same
  // beginning for the same text.
  const beginning = useMemo(() => {
    if (!skill) return null
    const { description, body, assets, version } = skill
    return { values: { title: skill.name, description, body, assets }, version }
  }, [skill])
  // A failed read takes the screen only while there is no skill to show. If a later one fails, the
  // editor stays and so does what is being written.
  if (!skill && isError) {
    return <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
  }
  if (!skill || !beginning || !drafts) return <SivoLoaderCentered />
  const { projectId, directoryPath } = skill
  return (
    <LocalSkillEditor
      editor={{ type: "local-edit", name, projectId, directoryPath }}
      drafts={drafts}
      beginning={beginning}
      skill={skill}
      onDelete={askToDelete}
    />
  )
}
