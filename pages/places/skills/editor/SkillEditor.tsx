/*
 * Puts a skill's header, files and actions on one page, for a new skill as well as a saved or
 * read-only one. `useSkillValues` supplies the current values from the draft and the beginning,
 * and header and files send their changes back through its `change`. Each render checks these
 * values, and `submit` saves them only when no problem is left. After a save the draft is settled
 * before the parent hears of it. Discarding resets what the editor itself holds and leaves the
 * draft to the parent.
 */
import { useQuery } from "@tanstack/react-query"
import { useState, type KeyboardEvent } from "react"
import type { SkillWithText } from "#shared/service/skills.ts"
import {
  PageLayout,
  SivoButton,
  SivoTypographyP,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { PathStep } from "../../../service/routes/index.ts"
import { emptySkill, SKILL_ENTRY_FILE_PATH } from "../files/SkillFormValues.ts"
import { skillsListRead } from "../reads.ts"
import { SKILLS_PATH } from "../skillPaths.ts"
import { checkSkill, isSavable } from "./checkSkill.ts"
import { FindSkillFile } from "./find-file/FindSkillFile.tsx"
import { ManageSkillMenu } from "./ManageSkillMenu.tsx"
import { ReadOnlyBadge } from "./ReadOnlyBadge.tsx"
import {
  readOpenFile,
  rememberOpenFile,
  settleSkillDraft,
  type SkillDrafts
} from "./skillDrafts.ts"
import { getEditorKey, getSkillSyncIdentifier, type SkillEditorMode } from "./skillEditorMode.ts"
import { SkillFiles } from "./SkillFiles.tsx"
import { SkillHeader } from "./SkillHeader.tsx"
import { SkillShareButton } from "./SkillShareButton.tsx"
import { useSaveSkill } from "./useSaveSkill.ts"
import { useSkillValues, type SkillBeginning } from "./useSkillValues.ts"

export interface SkillEditorProps {
  /**
   * Decides the sync identifier of the code editor. It stays as it was when a new skill is saved,
   * whereas `draftKey` changes then.
   */
  readonly editor: SkillEditorMode
  readonly drafts: SkillDrafts
  /** Under which unsaved changes are kept. */
  readonly draftKey: string
  /** Keep the same object for the same text. */
  readonly beginning: SkillBeginning
  /** Null for a new one. */
  readonly skill: SkillWithText | null
  /**
   * Runs once the draft is settled. Only a parent that has to react to the save, such as by
   * changing the address, needs it.
   */
  readonly onSaved?: ((skill: SkillWithText) => void) | undefined
  /**
   * Has to drop the draft: the editor does not do so itself.
   */
  readonly onDiscard: () => void
}

/** A skill's name, description and files. What is written here stays until it is saved or discarded. */
export function SkillEditor({
  editor,
  drafts,
  draftKey,
  beginning,
  skill,
  onSaved,
  onDiscard
}: SkillEditorProps) {
  const t = useTranslations("Skills.editor")
  const { session } = useAuthenticatedSession()
  // Needed only to find duplicate names. Until it has arrived the check runs against an empty
  // list, so a duplicate can go unnoticed that long.
  const { data: list } = useQuery(skillsListRead(procedureUtils), queryClient)
  const { values, version, isChanged, change } = useSkillValues(drafts, draftKey, beginning)
  // Only the first render uses the remembered path. When `draftKey` changes after the first save,
  // the open file therefore stays open.
  const [openPath, setOpenPath] = useState(readOpenFile(draftKey) ?? SKILL_ENTRY_FILE_PATH)
  const [discardCount, setDiscardCount] = useState(0)
  // Nobody is told what is missing before they say that they are done.
  const [isChecked, setIsChecked] = useState(false)
  // `savedValues` are those that were sent, which may be older than what is on the page by now.
  // The draft is settled under the key of the saved skill, so a new skill moves from its "create"
  // key to its "edit" key. `onSaved` must come last, since the parent of a new skill forgets the
  // draft under the old key there.
  const { isSaving, save } = useSaveSkill((skill, savedValues) => {
    const { skillId, version } = skill
    settleSkillDraft(drafts, draftKey, savedValues, {
      key: getEditorKey({ type: "edit", skillId }),
      version
    })
    setIsChecked(false)
    onSaved?.(skill)
  })

  const skillId = skill?.skillId ?? null
  // Without a skill this compares undefined with false, so a new one can be edited.
  const isReadOnly = skill?.canEdit === false
  // A new skill counts as unsaved even while it is blank, which keeps both saving and discarding
  // on offer.
  const isUnsaved = isChanged || !skill
  const assetPaths = Object.keys(values.assets)
  const problems = checkSkill({
    values,
    saved: skill ?? emptySkill,
    skillId,
    skills: list?.data ?? [],
    t
  })
  // A problem of the body waits for the first try to save, while those of the other files show at
  // once. The filter drops the false or undefined that stands for no problem.
  const shownProblems = [isChecked && problems.body, ...problems.assets].filter(
    (problem) => typeof problem === "string"
  )

  // Kept twice: the state shows the file now, and the remembered path brings it back when the
  // editor is mounted again.
  const open = (path: string): void => {
    setOpenPath(path)
    rememberOpenFile(draftKey, path)
  }
  const submit = (): void => {
    // The save button is hidden or disabled in these cases, but the keyboard shortcut gets here
    // regardless. Without the check a second press could start another save while the first is
    // running.
    if (isReadOnly || isSaving || !isUnsaved) return
    // `version` belongs to the values being edited. It is not taken from `skill`, which a later
    // read can replace while somebody is still writing.
    if (isSavable(problems)) void save({ skillId, values, version })
    else setIsChecked(true)
  }
  const saveByKey = (event: KeyboardEvent): void => {
    // Ctrl+S and Cmd+S pass. With Shift the key is "S", so that combination stays with the
    // browser, as does any with Alt.
    if (event.key !== "s" || !(event.ctrlKey || event.metaKey) || event.altKey) return
    // The browser would save the page.
    event.preventDefault()
    // Comes after the browser's own action is stopped, so that a read-only or unchanged skill does
    // not open the browser's dialog either.
    submit()
  }
  const discard = (): void => {
    setIsChecked(false)
    // A new count is a new `key` for the files, which mounts them afresh. The open path lives out
    // here and survives that.
    setDiscardCount(discardCount + 1)
    onDiscard()
  }
  return (
    <PageLayout variant="full" className="h-full" onKeyDown={saveByKey}>
      <PageLayout.TopBar>
        <PathStep href={SKILLS_PATH} label={t("back")} />
        <PageLayout.TopBar.QuickActions>
          {isReadOnly && <ReadOnlyBadge />}
          <SivoTypographySpan role="status" size="xs" variant="subtle" className="truncate">
            {isUnsaved && t(isSaving ? "saving" : "unsaved")}
          </SivoTypographySpan>
          {assetPaths.length > 0 && (
            <FindSkillFile paths={[SKILL_ENTRY_FILE_PATH, ...assetPaths]} onOpen={open} />
          )}
          {skill && (
            <SkillShareButton isDisabled={!skill.isOwner} session={session} skill={skill} />
          )}
          <ManageSkillMenu
            skill={skill}
            values={values}
            onDiscard={isUnsaved ? discard : undefined}
            onDeleted={() => drafts.forget(draftKey)}
          />
          {!isReadOnly && (
            <SivoButton size="sm" isLoading={isSaving} isDisabled={!isUnsaved} onClick={submit}>
              {t("save")}
            </SivoButton>
          )}
        </PageLayout.TopBar.QuickActions>
      </PageLayout.TopBar>
      <SkillHeader
        values={values}
        problems={isChecked ? problems : null}
        isReadOnly={isReadOnly}
        onChange={change}
      />
      <PageLayout.Content
        // In a low window the files are as high as the page, and come into sight with the first key.
        className="flex min-h-[min(--spacing(90),100%)] flex-col gap-3 pb-6"
        onKeyDown={(event) => event.currentTarget.scrollIntoView({ block: "nearest" })}
      >
        {!isReadOnly &&
          shownProblems.map((problem) => (
            <SivoTypographyP
              key={problem}
              role="alert"
              size="sm"
              variant="destructive"
              className="wrap-anywhere"
            >
              {problem}
            </SivoTypographyP>
          ))}
        <SkillFiles
          // What was discarded must leave the code editor, too.
          key={discardCount}
          values={values}
          invalidAssetPaths={problems.invalidAssetPaths}
          isReadOnly={isReadOnly}
          syncIdentifier={getSkillSyncIdentifier(editor, skill ?? undefined)}
          openPath={openPath}
          onOpen={open}
          onChange={change}
        />
      </PageLayout.Content>
    </PageLayout>
  )
}
