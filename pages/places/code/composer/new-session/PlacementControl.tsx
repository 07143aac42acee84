/*
 * Lets the user choose where a new session works, from a menu of up to three named places. Callers
 * deal in a Placement, a pair of host kind and worktree flag, while the menu deals in one name;
 * `placements` leads from name to pair and `nameOf` back again. The value belongs to the caller,
 * and a choice goes out through `onChange`.
 */
import {
  IconBranch,
  IconCloud,
  IconLaptop,
  SivoButton,
  SivoButtonTailIcon,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { HostKind } from "./resolveHostKind.ts"

/** Where a new session works. */
export interface Placement {
  readonly hostKind: HostKind
  /** On a branch of its own, beside the project's files. */
  readonly worktree: boolean
}

/**
 * The order here is the order in the menu, and the type of the names is taken from this list, so a
 * new name also needs a placement and an icon.
 */
const names = ["local", "worktree", "cloud"] as const
type PlacementName = (typeof names)[number]

const placements: Readonly<Record<PlacementName, Placement>> = {
  local: { hostKind: "local", worktree: false },
  worktree: { hostKind: "local", worktree: true },
  cloud: { hostKind: "cloud-sandbox", worktree: false }
}
const icons = { local: IconLaptop, worktree: IconBranch, cloud: IconCloud }

/**
 * Any host that is not local counts as cloud, whatever the flag says: "cloud-sandbox" with
 * `worktree: true` still gives "cloud".
 */
const nameOf = ({ hostKind, worktree }: Placement): PlacementName => {
  if (hostKind !== "local") return "cloud"
  return worktree ? "worktree" : "local"
}

export interface PlacementControlProps {
  readonly hosts: readonly { readonly kind: string }[]
  readonly canUseWorktree: boolean
  readonly value: Placement
  readonly onChange: (placement: Placement) => void
  readonly onCloseAutoFocus?: (event: Event) => void
}

export function PlacementControl({
  hosts,
  canUseWorktree,
  value,
  onChange,
  onCloseAutoFocus
}: PlacementControlProps) {
  const t = useTranslations("Code.composer.placement")
  // A name needs a host of its kind, and "worktree" also needs the permission. A single local host
  // offers "local" and "worktree" when worktrees can be used, but "local" alone when they can't.
  const offered = names.filter(
    (name) =>
      hosts.some(({ kind }) => kind === placements[name].hostKind) &&
      (canUseWorktree || !placements[name].worktree)
  )
  // With fewer than two places there is nothing to choose, so no button is drawn.
  if (offered.length < 2) return null
  // Taken from the value and not from what is offered: if its host is missing from the list, the
  // button still names it, but no item in the menu is marked.
  const current = nameOf(value)
  const Icon = icons[current]
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          aria-label={`${t("name")}: ${t(`names.${current}`)}`}
          className="min-w-0 shrink"
        >
          <Icon aria-hidden size={16} className="shrink-0" />
          <span className="truncate @max-sm/chat-input-row:hidden">{t(`names.${current}`)}</span>
          <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="start" {...(onCloseAutoFocus && { onCloseAutoFocus })}>
        <SivoDropdownMenuRadioGroup
          value={current}
          onValueChange={(name) => onChange(placements[name as PlacementName])}
        >
          {offered.map((name) => (
            <SivoDropdownMenuRadioItem
              key={name}
              value={name}
              description={t(`descriptions.${name}`)}
            >
              {t(`names.${name}`)}
            </SivoDropdownMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
