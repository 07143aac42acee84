/*
 * Lets somebody choose the branch to compare with. The button names the current base, and the open
 * list follows the branches of the workspace. What is typed into the search field is kept in the
 * picker and handed to the list, where baseOptions picks the names to show; a chosen name goes up
 * through onChange and comes back as base.
 */
import { useState } from "react"
import { gitModule } from "#shared/desktop/modules/index.ts"
import {
  SivoButton,
  SivoButtonTailIcon,
  SivoCombobox,
  SivoComboboxContent,
  SivoComboboxEmpty,
  SivoComboboxItem,
  SivoComboboxLoading,
  SivoDropdownMenuTriggerChevronIcon,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useSnapshotWhile } from "../../../base/rpc/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import { Message } from "../panel/StatusLines.tsx"
import { baseOptions } from "./baseOptions.ts"

export interface BasePickerProps {
  readonly workspaceKey: string
  /**
   * Null until a base is known; the button then asks for a choice instead of naming a branch.
   */
  readonly base: string | null
  readonly onChange: (base: string) => void
}

/** Chooses the branch to compare with. */
export function BasePicker({ workspaceKey, base, onChange }: BasePickerProps) {
  const { t } = useOskaModule(gitModule)
  // Emptied whenever the list opens or closes, so an old search can't narrow the next list.
  const [search, setSearch] = useState("")
  const name = base ?? t("base_choose")
  return (
    <SivoCombobox
      value={base ?? ""}
      onValueChange={(chosen) => chosen && onChange(chosen)}
      onOpenChange={() => setSearch("")}
    >
      <SivoPopoverTrigger asChild>
        <SivoButton
          role="combobox"
          size="xs"
          variant="ghost"
          aria-label={t("base_label", { branch: name })}
          title={name}
          className="min-w-0 shrink"
        >
          <span dir="ltr" className="min-w-0 truncate">
            {name}
          </span>
          <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
        </SivoButton>
      </SivoPopoverTrigger>
      <SivoComboboxContent
        searchPlaceholder={t("base_search")}
        onSearchChange={setSearch}
        className="w-72"
      >
        <Branches workspaceKey={workspaceKey} base={base} search={search} />
      </SivoComboboxContent>
    </SivoCombobox>
  )
}

interface BranchesProps {
  readonly workspaceKey: string
  readonly base: string | null
  readonly search: string
}

/** Asked for while the list is open. */
function Branches({ workspaceKey, base, search }: BranchesProps) {
  const { rpc, t } = useOskaModule(gitModule)
  // The initializer runs once per mount, so typing a search filters the branches that are already
  // there and doesn't subscribe again.
  const [store] = useState(() => rpc.subscription("Branches", { workspaceKey }))
  const snapshot = useSnapshotWhile(store, true)
  if (snapshot.status === "loading") return <SivoComboboxLoading />
  if (snapshot.status === "failed") return <Message>{t("branches_failed")}</Message>
  // Of 63 matching names, 50 are shown and hiddenCount is 13, which the line under the list tells.
  const { shown, hiddenCount } = baseOptions(snapshot.value, base, search)
  return (
    <>
      <SivoComboboxEmpty>{t("base_none")}</SivoComboboxEmpty>
      {shown.map((name) => (
        <SivoComboboxItem key={name} value={name}>
          <span dir="ltr" title={name} className="block truncate">
            {name}
          </span>
        </SivoComboboxItem>
      ))}
      {hiddenCount > 0 && <Message>{t("base_hidden", { count: hiddenCount })}</Message>}
    </>
  )
}
