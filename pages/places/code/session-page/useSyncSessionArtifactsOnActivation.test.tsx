/*
 * Checks that the hook asks for a sync on mount and on each window focus until it is unmounted,
 * and that an optimistic session id causes no request.
 */
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { getOptimisticSessionId } from "../../../coding/session-records/index.ts"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { useSyncSessionArtifactsOnActivation } from "./useSyncSessionArtifactsOnActivation.ts"

function Syncing({ sessionId }: { readonly sessionId: string }) {
  useSyncSessionArtifactsOnActivation({ sessionId, enabled: true })
  return null
}

it.each([
  { of: "a session", sessionId: "s", calls: 4 },
  { of: "one that is being made", sessionId: getOptimisticSessionId("key"), calls: 0 }
])("asks $calls times for what came of $of", async ({ sessionId, calls }) => {
  // It refuses, and is asked again all the same.
  const service = new ExampleCodeService({})
  const close = await mount(
    <ExampleCodeAccess service={service}>
      <Syncing sessionId={sessionId} />
    </ExampleCodeAccess>
  )
  // One call on mount and three on focus make the four expected.
  for (let returns = 0; returns < 3; returns++) dispatchEvent(new Event("focus"))
  close()
  // The listener must be gone by now: a fifth entry would fail the comparison below.
  dispatchEvent(new Event("focus"))
  expect(service.asked).toEqual(Array.from({ length: calls }, () => "sessions.syncArtifacts"))
})
