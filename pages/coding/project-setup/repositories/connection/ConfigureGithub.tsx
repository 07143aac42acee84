/*
 * Provides a button that opens GitHub's configuration page in the browser. A click asks the
 * service for the address and then opens it, as one mutation, so a failure of either step ends in
 * the same toast. Once the page was opened, returning to the window reads the provider data anew.
 */
import { useMutation } from "@tanstack/react-query"
import { SivoButton, toast, type SivoButtonProps } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useConnectorOAuthRedirect } from "../../../../parts/connectors/index.ts"
import { useCodeTRPCClient } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { useRefreshGitProviders } from "./gitProviderConnection.ts"

/** Opens the page where GitHub is told which repositories the service may see. */
function useConfigureGithub() {
  const t = useTranslations("Code.repo_selector")
  const { gitProvider } = useCodeTRPCClient()
  const { openAuthUrl } = useConnectorOAuthRedirect()
  const { mutate, isPending, isSuccess } = useMutation(
    {
      async mutationFn() {
        const { url } = await gitProvider.getConfigurationUrl.query({ provider: "github" })
        await openAuthUrl(url)
      },
      onError: () => void toast.error(t("configure_failed"))
    },
    queryClient
  )
  // The window's focus is watched only after success; the end of a connector sign-in refreshes in
  // any case.
  useRefreshGitProviders(isSuccess)
  return { configure: () => mutate(), isPending }
}

function ConfigureGithubButton(props: SivoButtonProps) {
  const { configure, isPending } = useConfigureGithub()
  // The given props come first, so a caller can't replace the loading state or the click.
  return <SivoButton {...props} isLoading={isPending} onClick={configure} />
}

export function ConfigureGithubRepositoriesAction() {
  const t = useTranslations("Code.repo_selector")
  return (
    <ConfigureGithubButton variant="secondary">{t("configure_github_repos")}</ConfigureGithubButton>
  )
}
