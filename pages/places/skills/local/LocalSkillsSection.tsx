/*
 * Shows the skills of this machine below a search, grouped by the folder they count for, each with
 * a switch and a button to delete it. Two gates come first: the code procedures must be present
 * and the host available. Only then is the list read, filtered by the search and grouped.
 * Switching and deleting go through shared mutations that read the list again, so the rows keep no
 * copy of a skill.
 */
import type { HostSkill } from "#shared/service/code/projects.ts"
import {
  IconSparkle,
  IconTrash,
  LoadFailure,
  LongSections,
  SivoButton,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing,
  SivoSwitch,
  SivoTypographyH3,
  SivoTypographyP,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeQuery, useOptionalCodeTRPC } from "../../../service/code-procedures/index.ts"
import { AppButtonLink, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { createSkillMatcher } from "../overview/skillSections.ts"
import { useSetLocalSkillEnabled } from "./localSkillChanges.ts"
import { getLocalSkillPath, NEW_LOCAL_SKILL_PATH } from "./localSkillPaths.ts"
import { useAskToDeleteLocalSkill } from "./useAskToDeleteLocalSkill.ts"
import { useLocalSkillRefusalMessage } from "./useLocalSkillRefusalMessage.ts"
import { useLocalSkillsHost } from "./useLocalSkillsHost.ts"

export interface LocalSkillsSectionProps {
  readonly search: string
}

/** The skills that agents on this machine have. Nothing where no agent works here. */
export const LocalSkillsSection = (props: LocalSkillsSectionProps) =>
  useOptionalCodeTRPC() ? <SkillsOfHost {...props} /> : null

/**
 * Each gate is a component of its own, because hooks cannot be called conditionally. The list is
 * thus not requested before the host is available.
 */
const SkillsOfHost = (props: LocalSkillsSectionProps) =>
  useLocalSkillsHost() === "available" ? <LocalSkills {...props} /> : null

function LocalSkills({ search }: LocalSkillsSectionProps) {
  const t = useTranslations("Skills.local")
  const { data, isError, refetch } = useCodeQuery<
    readonly unknown[],
    { readonly skills: readonly HostSkill[] }
  >(({ sessionConfig }) => sessionConfig.listHostSkills.queryOptions())
  // A name is searched in both spellings: "weekly-minutes" becomes "weekly-minutes weekly
  // minutes", so "Weekly min" finds it as well as "weekly-min" does.
  const isFound = createSkillMatcher(search)
  // Names have hyphens between their words.
  const found = (data?.skills ?? []).filter(({ name, description }) =>
    isFound({ title: `${name} ${name.replaceAll("-", " ")}`, description })
  )
  // Blanks alone are no search, so they do not hide an empty section.
  const isSearched = search.trim() !== ""
  // While searching, a section without a match disappears altogether, also while the list is
  // loading or has failed. Without a search it stays, since it holds the link to create the first
  // skill.
  if (isSearched && found.length === 0) return null
  // A list already read stays in view when a later read fails; the failure shows only without
  // data. The text for an empty machine looks at all skills, not at those found.
  return (
    <section aria-label={t("title")} data-found={isSearched || undefined} className="pt-8">
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 pb-2">
        <div className="min-w-0">
          <SivoTypographyH3 size="default" weight="medium">
            {t("title")}
          </SivoTypographyH3>
          <SivoTypographyP size="sm" variant="muted">
            {t("description")}
          </SivoTypographyP>
        </div>
        <AppButtonLink href={NEW_LOCAL_SKILL_PATH} variant="secondary">
          {t("create")}
        </AppButtonLink>
      </div>
      {isError && !data && <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />}
      {data?.skills.length === 0 && (
        <SivoTypographyP size="sm" variant="subtle">
          {t("empty")}
        </SivoTypographyP>
      )}
      <LongSections
        columns={1}
        sections={groupByFolder(found).map(({ folder, skills }) => ({
          key: folder ?? "",
          title: folder ?? t("whole_machine"),
          items: skills
        }))}
        getKey={getLocalSkillPath}
        renderRow={(skill) => <LocalSkillRow skill={skill} />}
      />
    </section>
  )
}

function LocalSkillRow({ skill }: { readonly skill: HostSkill }) {
  const t = useTranslations("Skills.local")
  const { push } = useAppNavigationActions()
  const toRefusal = useLocalSkillRefusalMessage()
  // Nothing has to follow a deletion here: the list is read again and the row goes away with it.
  const askToDelete = useAskToDeleteLocalSkill()
  // Each row has its own mutation, so one switch under way does not affect the others. It stays
  // pending until the list has been read again, which keeps the switch from jumping back to the
  // old value in between.
  const { mutate, isPending, variables } = useSetLocalSkillEnabled()
  const { name, description, enabled, projectId, directoryPath } = skill
  return (
    <SivoListItem separator={false} onClick={() => push(getLocalSkillPath(skill))}>
      <SivoListItemLeading isFramed>
        <IconSparkle aria-hidden />
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>{name}</SivoListItemLabel>
        {description !== "" && (
          <SivoListItemDescription className="truncate">{description}</SivoListItemDescription>
        )}
      </SivoListItemContent>
      <SivoListItemTrailing>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconTrash}
          aria-label={t("delete_label", { name })}
          onClick={() => askToDelete(skill)}
        />
        <SivoSwitch
          aria-label={t("toggle", { name })}
          // It shows at once what was chosen, and goes back when that was refused.
          checked={isPending ? variables.enabled : enabled}
          onCheckedChange={(isOn) =>
            mutate(
              { name, projectId, directoryPath, enabled: isOn },
              {
                // A refusal with a known reason gets its own message, any other failure the
                // general one with the name.
                onError: (error) =>
                  void toast.error(toRefusal(error) ?? t("not_switched", { name }))
              }
            )
          }
        />
      </SivoListItemTrailing>
    </SivoListItem>
  )
}

interface SkillFolder {
  /** Null for the whole machine. */
  readonly folder: string | null
  /**
   * Has at least one skill, as a group only comes into being with its first one.
   */
  readonly skills: readonly HostSkill[]
}

/**
 * Folders come in the order in which they first appear, and skills keep their order within them.
 * Skills at null, "/work/harbour" and null give two groups: null with two skills, then
 * "/work/harbour" with one. The project plays no part, only the path.
 */
const groupByFolder = (skills: readonly HostSkill[]): readonly SkillFolder[] =>
  [...Map.groupBy(skills, ({ directoryPath }) => directoryPath)].map(([folder, skills]) => ({
    folder,
    skills
  }))
