/*
 * Loads the skills, groups and filters them by the search, and draws them in sections with the
 * dialogs for sharing and policy. Rows report by id which dialog to open, and the two ids kept
 * here decide what is shown. Switching, deleting and setting a policy are left to their hooks.
 * Loading, failure and an empty list return early, after all hooks have run.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import {
  IconSparkle,
  LoadFailure,
  LongSections,
  PageSearchInput,
  SivoEmptyStateCard,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { skillsListRead } from "../reads.ts"
import { ListSkillShareDialog } from "../sharing/ListSkillShareDialog.tsx"
import { SkillsListSkeleton } from "../SkillsListSkeleton.tsx"
import { SkillEnablePolicyDialog } from "./SkillEnablePolicyDialog.tsx"
import { SkillRow } from "./SkillRow.tsx"
import { buildSkillSections } from "./skillSections.ts"
import { useDeleteSkill } from "./useDeleteSkill.ts"
import { useSetSkillEnablePolicy } from "./useSetSkillEnablePolicy.ts"
import { useSwitchSkill } from "./useSwitchSkill.ts"

export interface SkillsListProps {
  readonly search: string
  readonly onSearchChange: (search: string) => void
}

/** The skills by whose they are, to be searched and switched. */
export function SkillsList({ search, onSearchChange }: SkillsListProps) {
  const t = useTranslations("Skills")
  const { session } = useAuthenticatedSession()
  const [sharedSkillId, setSharedSkillId] = useState("")
  // An id and not the skill itself, so that the open dialog follows the query data instead of an
  // old copy.
  const [policySkillId, setPolicySkillId] = useState("")
  const { data, isError, refetch } = useQuery(skillsListRead(procedureUtils), queryClient)
  const switchSkill = useSwitchSkill()
  const deleteSkill = useDeleteSkill()
  const { isSaving, setPolicy } = useSetSkillEnablePolicy()

  // Data is asked for before isError: once a list has been loaded it stays on the page even if a
  // later refetch fails.
  if (!data) {
    return isError ? (
      <LoadFailure text={t("overview.load_failed")} onRetry={() => void refetch()} />
    ) : (
      <>
        <SivoSkeleton className="mb-4 h-7" />
        <SkillsListSkeleton sectionCount={3} />
      </>
    )
  }
  // Counts the skills before the search. A search that finds nothing must not end here, or the
  // search field would vanish while the user types.
  if (data.data.length === 0) {
    return (
      <SivoEmptyStateCard
        icon={IconSparkle}
        title={t("overview.empty")}
        description={t("overview.empty_description")}
      />
    )
  }
  // Sections without a hit are dropped with their titles. If only "personal" and "builtin" have
  // one, these two remain, in that order.
  const sections = buildSkillSections(data.data, search).filter(
    ({ filteredSkills }) => filteredSkills.length > 0
  )
  // Undefined when no dialog is open, and also when the skill has left the list, which takes its
  // dialog away too.
  const policySkill = data.data.find(({ skillId }) => skillId === policySkillId)
  return (
    <>
      <PageSearchInput
        aria-label={t("overview.search")}
        placeholder={t("overview.search")}
        value={search}
        onValueChange={onSearchChange}
        className="mb-4"
      />
      {sections.length === 0 && (
        // Unless one of this computer matches, below.
        <SivoEmptyStateCard
          title={t("search.empty_title")}
          description={t("search.empty_description")}
          className="has-[~[data-found]]:hidden"
        />
      )}
      <LongSections
        columns={1}
        sections={sections.map(({ sectionId, filteredSkills }) => ({
          key: sectionId,
          title: t(`overview.sections.${sectionId}`),
          items: filteredSkills
        }))}
        getKey={({ skillId }) => skillId}
        renderRow={(skill) => (
          <SkillRow
            skill={skill}
            onSwitch={switchSkill}
            onShare={setSharedSkillId}
            onSetPolicy={setPolicySkillId}
            onDelete={deleteSkill}
          />
        )}
      />
      <ListSkillShareDialog
        skillId={sharedSkillId}
        session={session}
        onOpenChange={(isOpen) => isOpen || setSharedSkillId("")}
      />
      {policySkill && (
        <SkillEnablePolicyDialog
          skill={policySkill}
          isSaving={isSaving}
          onClose={() => setPolicySkillId("")}
          onSubmit={async (policy) => {
            // Say "a" is being saved and the dialog of "b" is open by then: the updater gets "b",
            // finds that it is not "a" and leaves it. If setPolicy reports no success, the dialog
            // stays open for another try.
            const { skillId } = policySkill
            // Meanwhile the user may have gone on to another skill.
            if (await setPolicy(policySkill, policy))
              setPolicySkillId((id) => (id === skillId ? "" : id))
          }}
        />
      )}
    </>
  )
}
