/*
 * Shows the difference between two texts under a heading with tabs and actions. The question about
 * the texts goes to a hook, and its answer feeds both tabs: the tree for reading, the patch for
 * the lines. The heading stays in place whatever the answer is, so the actions can be used while
 * the comparison is running or after it has failed.
 */
import { useState, type ReactNode } from "react"
import type { DifferenceQuestion } from "#shared/records/knowledge/difference.ts"
import {
  LoadFailure,
  SivoSkeleton,
  SivoTabs,
  SivoTabsContent,
  SivoTabsList,
  SivoTabsTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { KnowledgeDocumentStateMessage } from "../surface/KnowledgeSurface.tsx"
import { KnowledgeDiffText } from "./KnowledgeDiffText.tsx"
import { KnowledgeVersionPatchDiff } from "./KnowledgeVersionPatchDiff.tsx"
import { useDifference } from "./useDifference.ts"

export interface DifferenceViewProps extends DifferenceQuestion {
  /** Which texts are compared. */
  readonly title: ReactNode
  /** What can be done about it. */
  readonly actions: ReactNode
}

/** Two texts of a document in one: as it is read, or as its lines are written. */
export function DifferenceView({ title, actions, ...question }: DifferenceViewProps) {
  const t = useTranslations("Knowledge.versions")
  // The value must be that of one of the tabs, "text" or "patch". It is held above the answer, so
  // the chosen tab survives when another comparison is loaded.
  const [form, setForm] = useState("text")
  // Null while the answer is awaited, "failed" if there is none, otherwise the tree and the patch.
  // Title and actions were taken out of the props before, so the hook gets the question alone.
  const difference = useDifference(question)
  // An empty patch means that the texts are the same. The message then stands above the tabs'
  // content, the text tab still shows the document, and the patch tab stays empty.
  return (
    <SivoTabs value={form} onValueChange={setForm} className="flex flex-col gap-5">
      <div className="sticky top-0 z-10 -mx-3 flex flex-wrap items-center gap-x-4 gap-y-2 border-b border-default bg-default px-3 pb-3">
        <h2 dir="auto" className="min-w-40 flex-1 text-ui-md font-medium">
          {title}
        </h2>
        <SivoTabsList>
          <SivoTabsTrigger value="text">{t("as_text")}</SivoTabsTrigger>
          <SivoTabsTrigger value="patch">{t("as_patch")}</SivoTabsTrigger>
        </SivoTabsList>
        <div className="flex flex-wrap gap-2">{actions}</div>
      </div>
      {difference === null ? (
        <SivoSkeleton className="h-4 w-3/5" />
      ) : difference === "failed" ? (
        <LoadFailure text={t("compare_failed")} />
      ) : (
        <>
          {difference.patch === "" && (
            <KnowledgeDocumentStateMessage role="status">{t("same")}</KnowledgeDocumentStateMessage>
          )}
          <SivoTabsContent value="text">
            <KnowledgeDiffText root={difference.root} path={question.path} />
          </SivoTabsContent>
          <SivoTabsContent value="patch">
            {difference.patch !== "" && <KnowledgeVersionPatchDiff patch={difference.patch} />}
          </SivoTabsContent>
        </>
      )}
    </SivoTabs>
  )
}
