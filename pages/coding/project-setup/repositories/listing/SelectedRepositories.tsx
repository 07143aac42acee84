/*
 * Lists the ticked repositories as small labels, each with a button to take it out, and takes no
 * room while there are none. It draws on the drafts and not on the provider's listing, so a label
 * stays whatever is being searched.
 */
import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import { IconXmark, SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { RepositoryProviderIcon } from "../providers.tsx"
import { getRepoDraftFullName } from "./repositorySelection.ts"

export interface SelectedRepositoriesProps {
  readonly repositories: readonly RepositoryDraft[]
  readonly onRemove: (fullName: string) => void
}

/** What was ticked, also when no search shows it any more. */
export function SelectedRepositories({ repositories, onRemove }: SelectedRepositoriesProps) {
  const t = useTranslations("Code.repositories")
  if (repositories.length === 0) return null
  return (
    <ul
      aria-label={t("selected")}
      className="flex max-h-28 shrink-0 flex-wrap gap-1.5 overflow-y-auto"
    >
      {repositories.map((repository) => {
        // The same name is shown, read out and handed to `onRemove`. `toggleRepository` looks
        // among the ticked ones first, so it takes the draft out without needing it in the
        // listing. The key adds the provider because two providers can have the same owner and
        // name.
        const name = getRepoDraftFullName(repository)
        return (
          <li
            key={`${repository.provider} ${name}`}
            className="flex h-7 max-w-full items-center gap-1.5 rounded-control bg-muted ps-2 pe-0.5"
          >
            <RepositoryProviderIcon provider={repository.provider} size={14} />
            <bdi dir="ltr" title={name} className="truncate">
              {name}
            </bdi>
            <SivoButton
              variant="ghost"
              size="xs"
              mode="icon-only"
              icon={IconXmark}
              aria-label={t("take_out", { name })}
              onClick={() => onRemove(name)}
            />
          </li>
        )
      })}
    </ul>
  )
}
