/*
 * Offers the places where a new skill can lie and reports the chosen one. Since the select works
 * with strings, each place is turned into a key and looked up again when its key is chosen.
 */
import type { Project } from "#shared/service/code/projects.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { wholeMachine, type SkillLocation } from "./localSkillPaths.ts"

export interface SkillLocationSelectProps {
  readonly location: SkillLocation
  readonly onChange: (location: SkillLocation) => void
}

/** Where a new skill counts: everywhere on this machine, or in the folder of one project. */
export function SkillLocationSelect({ location, onChange }: SkillLocationSelectProps) {
  const t = useTranslations("Skills.local")
  // Projects of this machine all come with the first page.
  const { data } = useCodeQuery<readonly unknown[], { readonly items: readonly Project[] }>(
    ({ projects }) => projects.list.queryOptions({ limit: 50 })
  )
  // The whole machine comes first and is there before the projects have loaded. A local project
  // adds one entry for each of its root paths, so one with two folders appears twice; other
  // projects add none.
  const places = [
    { label: t("whole_machine"), place: wholeMachine },
    ...(data?.items ?? []).flatMap((project) =>
      project.kind === "local"
        ? project.rootPaths.map((directoryPath) => ({
            label: directoryPath,
            place: { projectId: project.id, directoryPath }
          }))
        : []
    )
  ]
  return (
    <SivoSelect
      value={keyOf(location)}
      onValueChange={(key) => {
        // If the list has changed and no place has this key any more, nothing is reported.
        const chosen = places.find(({ place }) => keyOf(place) === key)
        if (chosen) onChange(chosen.place)
      }}
    >
      <SivoSelectTrigger aria-label={t("location")} className="w-auto max-w-80 shrink-0" />
      <SivoSelectContent>
        {places.map(({ label, place }) => (
          <SivoSelectItem key={keyOf(place)} value={keyOf(place)}>
            {label}
          </SivoSelectItem>
        ))}
      </SivoSelectContent>
    </SivoSelect>
  )
}

/**
 * Two equal places are different objects, so they are compared by this text. The whole machine
 * gives [null,null], a folder ["harbour","/work/harbour"]; JSON keeps null apart from a project
 * called "null".
 */
const keyOf = ({ projectId, directoryPath }: SkillLocation): string =>
  JSON.stringify([projectId, directoryPath])
