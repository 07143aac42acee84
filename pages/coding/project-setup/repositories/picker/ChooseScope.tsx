/*
 * Lets somebody choose the owner whose repositories are listed next. The scopes are read for the
 * provider, the first one is chosen beforehand, and the button hands the chosen scope to the
 * parent. Until there are scopes a skeleton or a failure with a retry takes their place.
 */
import { useState } from "react"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ProjectDialogBody, ProjectDialogFooter } from "../../../pieces/index.ts"
import { BackButtons, type BackButtonsProps } from "../BackButtons.tsx"
import { ConfigureGithubRepositoriesAction } from "../connection/ConfigureGithub.tsx"
import { useListGitProviderRepositoryScopes } from "../connection/gitProviderConnection.ts"
import { ScopeSkeleton } from "../skeletons.tsx"
import { GithubInstallationList, InstallationsFetchError } from "./owners.tsx"
import type { RepositoryScope } from "./repositoryScopes.ts"

export interface ChooseScopeProps {
  readonly provider: GitProvider
  readonly onScopeChosen: (scope: RepositoryScope) => void
  readonly back: BackButtonsProps
}

/** Whose repositories are listed next. */
export function ChooseScope({ provider, onScopeChosen, back }: ChooseScopeProps) {
  const t = useTranslations("Code.create_project_dialog.owner_step")
  // Scopes already read stay in `data` when a later read fails, and the list then stays too: the
  // failure shows only if there is nothing else to show.
  const { data, isError, isFetching, refetch } = useListGitProviderRepositoryScopes(provider)
  const [chosenId, setChosenId] = useState<string>()
  const scopes = data?.scopes
  // Only the id is kept in the state, and the scope is looked up at each render, so it is as fresh
  // as the last read. With "a" and "b" listed and "b" chosen, a read that no longer has "b" falls
  // back to "a". An empty list leaves `chosen` undefined and the button disabled.
  const chosen = scopes?.find(({ ref }) => ref.installationId === chosenId) ?? scopes?.[0]
  return (
    <>
      <ProjectDialogBody>
        {!scopes && !isError && <ScopeSkeleton />}
        {!scopes && isError && (
          <InstallationsFetchError isLoading={isFetching} onRetry={() => void refetch()} />
        )}
        {scopes && scopes.length > 0 && (
          <GithubInstallationList
            installations={scopes}
            selectedId={chosen?.ref.installationId}
            onInstallationSelected={setChosenId}
          />
        )}
        {scopes && (
          <div className="flex flex-col items-start gap-3 text-muted">
            <p>{t(scopes.length > 0 ? "missing" : "none")}</p>
            <ConfigureGithubRepositoriesAction />
          </div>
        )}
      </ProjectDialogBody>
      <ProjectDialogFooter>
        <BackButtons {...back} />
        <SivoButton isDisabled={!chosen} onClick={() => chosen && onScopeChosen(chosen)}>
          {t("continue")}
        </SivoButton>
      </ProjectDialogFooter>
    </>
  )
}
