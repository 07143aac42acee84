/*
 * Renders one piece of evidence as a list item: its quote, followed by a link to the session only
 * if that session has a project, because the route needs a project id as well.
 */
import type { FindingEvidence } from "#shared/desktop/self-review/findings.ts"
import { AppLink, codeRoutes } from "../../../../service/navigation/index.ts"

/** What was said, and where. */
export function SporleEvidenceItem({
  evidence: { quote, session }
}: {
  readonly evidence: FindingEvidence
}) {
  return (
    <li className="wrap-anywhere">
      <bdi>{quote}</bdi>
      {session?.project && (
        <>
          {" · "}
          <AppLink
            href={codeRoutes.session({ projectId: session.project.id, sessionId: session.id })}
            className="underline"
          >
            <bdi>{session.title || session.id}</bdi>
          </AppLink>
        </>
      )}
    </li>
  )
}
