/*
 * Draws the placeholders for owners and repositories while these are loading. Rows are 48 pixels
 * high at the default root size (`h-12`), and the words in `rows` are nothing but React keys and a
 * count: six for repositories, the first three for owners. The two lists only set `aria-busy`,
 * whereas the loading row and the skeleton of the whole picker have a status role with a
 * translated text.
 */
import { SivoLoader, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ProjectDialogBody } from "../../pieces/index.ts"

// What stands where owners and repositories will be.

const rows = ["first", "second", "third", "fourth", "fifth", "sixth"]

const RepositoryAvatarSkeleton = () => <SivoSkeleton className="size-8 rounded-full" />

export const ScopeSkeleton = () => (
  <div aria-busy className="flex flex-col">
    {rows.slice(0, 3).map((row) => (
      <div key={row} className="flex h-12 items-center gap-3 px-2">
        <RepositoryAvatarSkeleton />
        <SivoSkeleton className="h-2.5 w-32" />
        <SivoSkeleton className="ms-auto size-4 rounded-full" />
      </div>
    ))}
  </div>
)

const RepositoryRowSkeleton = () => (
  <div className="flex h-12 items-center gap-3 px-2">
    <SivoSkeleton className="size-4" />
    <div className="flex flex-col gap-2">
      <SivoSkeleton className="h-2.5 w-40" />
      <SivoSkeleton className="h-2 w-24" />
    </div>
  </div>
)

export const RepositoryListSkeleton = () => (
  <div aria-busy className="flex flex-col overflow-hidden">
    {rows.map((row) => (
      <RepositoryRowSkeleton key={row} />
    ))}
  </div>
)

/** At the end of a list that goes on. */
export function RepositoryLoadingRowSkeleton() {
  // The row consists of shapes only, so the visually hidden text gives the status role something
  // to announce.
  const t = useTranslations("Code.repositories")
  return (
    <div role="status">
      <span className="sr-only">{t("loading")}</span>
      <RepositoryRowSkeleton />
    </div>
  )
}

/** Until it is known where the picker opens. */
export function RepositorySelectionSkeleton() {
  // The text is visible here and says what the loader shows, which is why the loader is hidden
  // from screen readers.
  const t = useTranslations("Code.repositories")
  return (
    <ProjectDialogBody>
      <div role="status" className="flex items-center gap-2 text-ui-sm text-muted">
        <SivoLoader size="sm" aria-hidden />
        {t("loading")}
      </div>
      <RepositoryListSkeleton />
    </ProjectDialogBody>
  )
}
