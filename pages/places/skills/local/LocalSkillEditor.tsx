/*
 * Lets one skill of this machine, new or existing, be written and saved. The values come from the
 * draft kept under a key made of the editor mode; the header and the file area both report edits
 * through the same `change`. The values are checked on each render, but most messages wait until a
 * save has been tried. The button and the keyboard share `submit`, which either saves or turns
 * those messages on. After a save the draft is settled under the key of the written skill, before
 * the caller hears of it.
 */
import { useState, type KeyboardEvent } from "react"
import { normalizeSkillName } from "#shared/records/skills/normalizeSkillName.ts"
import type { HostSkill } from "#shared/service/code/projects.ts"
import {
  IconTrash,
  PageLayout,
  SivoButton,
  SivoTypographyP,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PathStep } from "../../../service/routes/index.ts"
import { checkSkill, isSavable } from "../editor/checkSkill.ts"
import {
  readOpenFile,
  rememberOpenFile,
  settleSkillDraft,
  type SkillDrafts
} from "../editor/skillDrafts.ts"
import {
  getEditorKey,
  getSkillSyncIdentifier,
  type SkillEditorMode
} from "../editor/skillEditorMode.ts"
import { SkillFiles } from "../editor/SkillFiles.tsx"
import { SkillHeader } from "../editor/SkillHeader.tsx"
import { useAskToDiscard } from "../editor/useAskToDiscard.ts"
import { useSkillValues, type SkillBeginning } from "../editor/useSkillValues.ts"
import { emptySkill, SKILL_ENTRY_FILE_PATH } from "../files/SkillFormValues.ts"
import { SKILLS_PATH } from "../skillPaths.ts"
import { wholeMachine, type SkillLocation } from "./localSkillPaths.ts"
import { SkillLocationSelect } from "./SkillLocationSelect.tsx"
import { useSaveLocalSkill } from "./useSaveLocalSkill.ts"

export interface LocalSkillEditorProps {
  readonly editor: Extract<SkillEditorMode, { readonly type: "local-create" | "local-edit" }>
  readonly drafts: SkillDrafts
  /** Keep the same object for the same text. Its version is empty for a new skill. */
  readonly beginning: SkillBeginning<string>
  /** Null for a new one. */
  readonly skill: HostSkill | null
  readonly onSaved?: ((skill: HostSkill) => void) | undefined
  readonly onDelete?: ((skill: HostSkill) => void) | undefined
  readonly onDiscard?: (() => void) | undefined
}

/** A skill of this machine: its name, description and files. What is written here stays until it is saved. */
export function LocalSkillEditor({
  editor,
  drafts,
  beginning,
  skill,
  onSaved,
  onDelete,
  onDiscard
}: LocalSkillEditorProps) {
  const t = useTranslations("Skills.editor")
  // The draft and the last open file are both kept under this key, so it must stay the same while
  // one skill is edited.
  const draftKey = getEditorKey(editor)
  const draft = useSkillValues(drafts, draftKey, beginning)
  const { values, version, isChanged, change } = draft
  // An existing skill stays where it lies. A new one takes the place kept in its draft, and counts
  // for the whole machine until one is chosen.
  const location: SkillLocation = skill ?? draft.location ?? wholeMachine
  // The remembered file is used only for the first render; later openings go through the state.
  const [openPath, setOpenPath] = useState(readOpenFile(draftKey) ?? SKILL_ENTRY_FILE_PATH)
  const askToDiscard = useAskToDiscard()
  const [discardCount, setDiscardCount] = useState(0)
  // Nobody is told what is missing before they say that they are done.
  const [isChecked, setIsChecked] = useState(false)
  // A first save turns a new skill into an existing one, so its key is built from what was
  // written, not from what was asked. If the key has changed, the old draft is dropped, or the
  // next new skill would begin with this text. If it is the same, forgetting it would undo the
  // settling just done.
  const { isSaving, save } = useSaveLocalSkill((written, savedValues) => {
    const { name, projectId, directoryPath } = written
    const key = getEditorKey({ type: "local-edit", name, projectId, directoryPath })
    settleSkillDraft(drafts, draftKey, savedValues, { key, version: written.version })
    if (key !== draftKey) drafts.forget(draftKey)
    setIsChecked(false)
    onSaved?.(written)
  })

  const found = checkSkill({ values, saved: beginning.values, skillId: null, skills: [], t })
  // A name is made of letters and digits.
  const hasName = skill !== null || normalizeSkillName(values.title) !== ""
  // A title that leaves nothing after normalizing counts as missing, even when it is not blank.
  // The name of an existing skill is fixed, so it is not asked for again.
  const problems = hasName ? found : { ...found, title: t("fields.title.errors.required") }
  // Problems of assets show at once, that of the body only after a save was tried. Until then its
  // place holds false, which the filter drops.
  const shownProblems = [isChecked && problems.body, ...problems.assets].filter(
    (problem) => typeof problem === "string"
  )
  // A new skill counts as unsaved before anything is typed, so Save can be pressed and tells what
  // is missing.
  const isUnsaved = isChanged || !skill
  const submit = (): void => {
    // The keyboard gets here even while the button is disabled or loading, so a second save has to
    // be stopped here.
    if (isSaving || !isUnsaved) return
    if (isSavable(problems)) void save({ location, values, version: skill ? version : null })
    else setIsChecked(true)
  }
  const saveByKey = (event: KeyboardEvent): void => {
    // Alt is left out because AltGr arrives as Ctrl with Alt on some keyboards, and typing a
    // letter with it must not save.
    if (event.key !== "s" || !(event.ctrlKey || event.metaKey) || event.altKey) return
    // The browser would save the page.
    event.preventDefault()
    submit()
  }
  const discard = (): void => {
    // The draft goes first, so that the file area, mounted anew by the higher count, starts from
    // the beginning's text.
    drafts.forget(draftKey)
    setIsChecked(false)
    setDiscardCount(discardCount + 1)
    onDiscard?.()
  }
  return (
    <PageLayout variant="full" className="h-full" onKeyDown={saveByKey}>
      <PageLayout.TopBar>
        <PathStep href={SKILLS_PATH} label={t("back")} />
        <PageLayout.TopBar.QuickActions>
          <SivoTypographySpan role="status" size="xs" variant="subtle" className="truncate">
            {isUnsaved && t(isSaving ? "saving" : "unsaved")}
          </SivoTypographySpan>
          {isChanged && !isSaving && (
            <SivoButton size="sm" variant="ghost-muted" onClick={() => askToDiscard(discard)}>
              {t("actions.discard")}
            </SivoButton>
          )}
          {!skill && (
            <SkillLocationSelect
              location={location}
              onChange={(chosen) => drafts.write(draftKey, { values, version, location: chosen })}
            />
          )}
          {skill && onDelete && (
            <SivoButton
              size="sm"
              variant="ghost-muted"
              mode="icon-only"
              icon={IconTrash}
              aria-label={t("actions.delete")}
              onClick={() => onDelete(skill)}
            />
          )}
          <SivoButton size="sm" isLoading={isSaving} isDisabled={!isUnsaved} onClick={submit}>
            {t("save")}
          </SivoButton>
        </PageLayout.TopBar.QuickActions>
      </PageLayout.TopBar>
      <SkillHeader
        values={values}
        problems={isChecked ? problems : null}
        isReadOnly={false}
        isNameFixed={skill !== null}
        onChange={change}
      />
      <PageLayout.Content className="flex min-h-[min(--spacing(90),100%)] flex-col gap-3 pb-6">
        {shownProblems.map((problem) => (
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
          isReadOnly={false}
          syncIdentifier={getSkillSyncIdentifier(editor, undefined, skill?.version)}
          openPath={openPath}
          onOpen={(path) => {
            // The state moves the view now; the remembered path serves the next time this skill is
            // opened.
            setOpenPath(path)
            rememberOpenFile(draftKey, path)
          }}
          onChange={change}
        />
      </PageLayout.Content>
    </PageLayout>
  )
}

/**
 * One shared object, because a beginning has to keep its identity from render to render.
 */
export const newLocalSkill: SkillBeginning<string> = { values: emptySkill, version: "" }
