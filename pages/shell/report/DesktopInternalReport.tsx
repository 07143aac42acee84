/*
 * Shows the report flow only to users whose session marks them as team members. The flow's code is
 * imported late, so it isn't part of what loads with this component.
 */
import type { UserSession } from "#shared/service/session.ts"
import { createLateComponent } from "../../base/design-system/index.ts"
import type { InternalReportFlowProps } from "./InternalReportFlow.tsx"

const InternalReportFlow = createLateComponent(
  async () => (await import("./InternalReportFlow.tsx")).InternalReportFlow
)

/** Reports of problems, for the makers' own people. */
export const DesktopInternalReport = ({
  session,
  ...flow
}: InternalReportFlowProps & { readonly session: UserSession }) =>
  session.user.isQuorvelTeam && <InternalReportFlow {...flow} />
