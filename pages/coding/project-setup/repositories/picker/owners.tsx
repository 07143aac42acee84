/*
 * Draws the owners as a group of radio buttons, and the failure that stands in when they can't be
 * read. The choice is held by the caller: the selected id comes in, and a new one goes out through
 * `onInstallationSelected`.
 */
import {
  LoadFailure,
  SivoAvatar,
  SivoAvatarFallback,
  SivoAvatarImage,
  SivoRadio,
  SivoRadioGroup
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { RepositoryScope } from "./repositoryScopes.ts"

interface OwnerAvatarProps {
  readonly name: string
  readonly avatarUrl: string | null | undefined
}

/**
 * Hidden from screen readers because the name stands beside it as text. Without an address for the
 * picture only the initial is drawn, "T" for "tidewater".
 */
const OwnerAvatar = ({ name, avatarUrl }: OwnerAvatarProps) => (
  <SivoAvatar aria-hidden className="size-8 rounded-full">
    {avatarUrl && <SivoAvatarImage src={avatarUrl} alt="" />}
    <SivoAvatarFallback className="rounded-full">{name.charAt(0).toUpperCase()}</SivoAvatarFallback>
  </SivoAvatar>
)

interface OwnerItemProps {
  readonly avatarUrl: string | null | undefined
  readonly login: string
}

const OwnerItem = ({ avatarUrl, login }: OwnerItemProps) => (
  <span className="flex min-w-0 flex-1 items-center gap-3">
    <OwnerAvatar name={login} avatarUrl={avatarUrl} />
    <bdi dir="ltr" title={login} className="truncate">
      {login}
    </bdi>
  </span>
)

export interface GithubInstallationListProps {
  readonly installations: readonly RepositoryScope[]
  readonly selectedId: string | undefined
  readonly onInstallationSelected: (installationId: string) => void
}

/**
 * The installation id is the key of a row, the value of its radio button and what the callback
 * receives, so it must be unique in the list. Each row is a label around its radio button, which
 * makes a click anywhere on it choose the owner.
 */
export function GithubInstallationList({
  installations,
  selectedId,
  onInstallationSelected
}: GithubInstallationListProps) {
  const t = useTranslations("Code.create_project_dialog.owner_step")
  return (
    <SivoRadioGroup
      aria-label={t("title")}
      value={selectedId ?? ""}
      onValueChange={onInstallationSelected}
      className="-mx-2"
    >
      {installations.map(({ ref, name, avatarUrl }) => (
        <label
          key={ref.installationId}
          className="flex h-12 items-center gap-3 rounded-control px-2 select-none hover:bg-state-hover"
        >
          <OwnerItem avatarUrl={avatarUrl} login={name} />
          <SivoRadio value={ref.installationId} />
        </label>
      ))}
    </SivoRadioGroup>
  )
}

export interface InstallationsFetchErrorProps {
  /**
   * True while the read runs again, so that the failure can show the retry as under way.
   */
  readonly isLoading: boolean
  readonly onRetry: () => void
}

export function InstallationsFetchError({ isLoading, onRetry }: InstallationsFetchErrorProps) {
  const t = useTranslations("Code.create_project_dialog.owner_step")
  return <LoadFailure text={t("fetch_failed")} isRetrying={isLoading} onRetry={onRetry} />
}
