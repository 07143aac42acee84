/*
 * Turns one nullable relation into two choices. The first says whether everybody has access at
 * all, where null is "private". The second says what they may do, and appears only when they have
 * access and there is more than one relation to choose from. Both report through
 * `updateWorkspaceSharing`, and what is shown follows from the `workspaceRelation` that comes
 * back.
 */
import { IconEarth } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ChoiceSelect } from "./ChoiceSelect.tsx"
import { FramedIcon } from "./FramedIcon.tsx"
import { useShareData } from "./ShareData.ts"

/** Shares the thing with everybody, or with nobody but those who are named. */
export function WorkspaceSharingControl() {
  const t = useTranslations("Shared.share_discovery")
  const {
    everybody = "workspace",
    workspaceRelation,
    availableWorkspaceRelations,
    updateWorkspaceSharing
  } = useShareData()
  // The relation that everybody gets when access is switched on; undefined when none is available.
  const [first] = availableWorkspaceRelations
  return (
    <div className="flex flex-wrap items-center justify-end gap-2">
      <div className="flex min-w-40 flex-1 items-center gap-2.5">
        <FramedIcon icon={IconEarth} />
        <span className="min-w-0 wrap-anywhere">{t(everybody)}</span>
      </div>
      <div className="flex gap-2">
        <ChoiceSelect
          label={t(`${everybody}_access`)}
          value={workspaceRelation ? "members" : "private"}
          choices={[
            ["members", t("members")],
            ["private", t("private")]
          ]}
          onChoose={(choice) => {
            // With "reader" and "editor" available, "members" gives "reader" and "private" gives
            // null. With none available, "members" changes nothing and the control stays at
            // "private".
            if (choice === "private") updateWorkspaceSharing(null)
            else if (first) updateWorkspaceSharing(first)
          }}
        />
        {workspaceRelation && availableWorkspaceRelations.length > 1 && (
          <ChoiceSelect
            label={t("workspace_may")}
            value={workspaceRelation}
            choices={availableWorkspaceRelations.map((relation) => [
              relation,
              t(`relations.${relation}`)
            ])}
            onChoose={updateWorkspaceSharing}
          />
        )}
      </div>
    </div>
  )
}
