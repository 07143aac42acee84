/*
 * Shows a skill's title and description as plain text or as fields, depending on the rights and on
 * whether the name is fixed. It keeps no state: each keystroke goes up as a change to one field
 * and comes back in `values`.
 */
import {
  MAX_SKILL_DESCRIPTION_LENGTH,
  MAX_SKILL_TITLE_LENGTH
} from "#shared/records/skills/limits.ts"
import { IconSparkle, PageLayout } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"
import type { SkillProblems } from "./checkSkill.ts"

export interface SkillHeaderProps {
  readonly values: SkillFormValues
  /** Null until they are to be seen. */
  readonly problems: SkillProblems | null
  readonly isReadOnly: boolean
  /** It names the skill's folder. */
  readonly isNameFixed?: boolean
  /**
   * Each field replaces only its own value in what it is handed, so changes to the files are kept.
   */
  readonly onChange: (change: (values: SkillFormValues) => SkillFormValues) => void
}

/** What a skill is called, and when it is used. */
export function SkillHeader({
  values: { title, description },
  problems,
  isReadOnly,
  isNameFixed = false,
  onChange
}: SkillHeaderProps) {
  const t = useTranslations("Skills.editor.fields")
  // Leaves before any field is built, so neither `problems` nor `onChange` is used for a reader.
  if (isReadOnly) {
    return (
      <PageLayout.Header icon={IconSparkle}>
        <PageLayout.Header.Title className="wrap-anywhere">{title}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{description}</PageLayout.Header.Description>
      </PageLayout.Header>
    )
  }
  // A fixed name makes only the title plain text; the description can still be written. While
  // `problems` is null, both fields get undefined as their error and show none.
  return (
    <PageLayout.Header icon={IconSparkle}>
      {isNameFixed ? (
        <PageLayout.Header.Title className="wrap-anywhere">{title}</PageLayout.Header.Title>
      ) : (
        <PageLayout.Header.Title
          editable
          label={t("title.label")}
          placeholder={t("title.placeholder")}
          maxLength={MAX_SKILL_TITLE_LENGTH}
          value={title}
          onValueChange={(title) => onChange((values) => ({ ...values, title }))}
          error={problems?.title}
        />
      )}
      <PageLayout.Header.Description
        editable
        label={t("description.label")}
        placeholder={t("description.placeholder")}
        maxLength={MAX_SKILL_DESCRIPTION_LENGTH}
        value={description}
        onValueChange={(description) => onChange((values) => ({ ...values, description }))}
        error={problems?.description}
      />
    </PageLayout.Header>
  )
}
