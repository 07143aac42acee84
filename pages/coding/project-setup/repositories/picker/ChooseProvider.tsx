/*
 * Offers the providers as a list of buttons, in the order of REPOSITORY_PROVIDERS, with name and
 * picture taken from the presentation of each. It keeps no state: a click hands the provider to
 * the parent, which decides what comes next.
 */
import {
  REPOSITORY_PROVIDERS,
  type GitProvider
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { IconChevronRight } from "../../../../base/design-system/index.ts"
import { ProjectDialogBody, ProjectDialogFooter } from "../../../pieces/index.ts"
import { BackButtons } from "../BackButtons.tsx"
import { REPOSITORY_PROVIDER_PRESENTATION, RepositoryProviderAvatar } from "../providers.tsx"

export interface ChooseProviderProps {
  /**
   * Called by the click on a row itself. Nothing is marked as chosen first, which is why the
   * footer has a way back but no button to go on, unlike in ChooseScope.
   */
  readonly onProviderChosen: (provider: GitProvider) => void
  readonly onBack: () => void
}

export function ChooseProvider({ onProviderChosen, onBack }: ChooseProviderProps) {
  return (
    <>
      <ProjectDialogBody>
        <ul className="-mx-2 flex flex-col">
          {REPOSITORY_PROVIDERS.map((provider) => (
            <li key={provider}>
              <button
                type="button"
                className="flex h-12 w-full items-center gap-3 rounded-control px-2 text-start hover:bg-state-hover active:bg-state-pressed"
                onClick={() => onProviderChosen(provider)}
              >
                <RepositoryProviderAvatar provider={provider} />
                <span className="flex-1">{REPOSITORY_PROVIDER_PRESENTATION[provider].name}</span>
                <IconChevronRight aria-hidden size={16} className="text-subtle" />
              </button>
            </li>
          ))}
        </ul>
      </ProjectDialogBody>
      <ProjectDialogFooter>
        <BackButtons onBack={onBack} />
      </ProjectDialogFooter>
    </>
  )
}
