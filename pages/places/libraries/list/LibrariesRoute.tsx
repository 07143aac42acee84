/*
 * Lays out the page of libraries: a header with its actions, the list, and the dialog for a new
 * library. The actions appear only for somebody who may create libraries, and the one for a
 * website needs a feature flag as well. The list fetches its own data, so the only state kept here
 * is whether the dialog is open.
 */
import { useState } from "react"
import {
  IconBook,
  IconGlobe,
  IconPlus,
  PageLayout,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useDocumentLibraryCreatePermission } from "../../../talk/composer/index.ts"
import { CreateLibraryDialog } from "../create/CreateLibraryDialog.tsx"
import { LibrariesPageContent } from "./LibrariesPageContent.tsx"
import { useIndexWebsiteAction } from "./useIndexWebsiteAction.ts"

/** All libraries that the user may read, and the ways to a new one. */
export function LibrariesRoute() {
  const t = useTranslations("Libraries")
  // The flag has to be exactly true; one that is absent hides the website action.
  const { featureFlags } = useAuthenticatedSession().session.organization
  const { canCreate } = useDocumentLibraryCreatePermission()
  // The dialog is mounted only while this is true, so state kept inside it is gone after closing.
  const [isCreating, setIsCreating] = useState(false)
  const indexWebsite = useIndexWebsiteAction()
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconBook}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        {canCreate && featureFlags["baby_steps"] === true && (
          <PageLayout.Header.SecondaryAction icon={IconGlobe} onClick={indexWebsite.action}>
            {indexWebsite.label}
          </PageLayout.Header.SecondaryAction>
        )}
        {canCreate && (
          <PageLayout.Header.MainActions>
            <SivoButton icon={IconPlus} onClick={() => setIsCreating(true)}>
              {t("overview.create")}
            </SivoButton>
          </PageLayout.Header.MainActions>
        )}
      </PageLayout.Header>
      <PageLayout.Content>
        <LibrariesPageContent />
      </PageLayout.Content>
      {isCreating && <CreateLibraryDialog onClose={() => setIsCreating(false)} />}
    </PageLayout>
  )
}
