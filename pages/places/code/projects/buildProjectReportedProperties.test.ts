/*
 * Checks that three cloud projects and one local project with a cloud id count as 3, 0 and 1, and
 * that the flag passes through.
 */
import { expect, it } from "vitest"
import { buildProjectReportedProperties } from "./buildProjectReportedProperties.ts"

it("counts the projects of each kind", () => {
  const projects = [
    { kind: "cloud" },
    { kind: "cloud" },
    { kind: "cloud" },
    { kind: "local", cloudProjectId: "a" }
  ] as const
  expect(buildProjectReportedProperties({ projects, hasMoreProjects: true })).toEqual({
    nb_cloud_projects: 3,
    nb_local_unlinked_projects: 0,
    nb_local_linked_projects: 1,
    has_more_projects: true
  })
})
