/*
 * Mounts the providers in a browser and looks at what reaches the components inside. Without a
 * session there are no procedures. With one, their queries read the cache entries that
 * codeTrpcKeys writes.
 */
import { useQuery } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { queryClient } from "../query/index.ts"
import { generateForcedSamplingHeaders } from "./client/turnHeadersForOperation.ts"
import { codeTrpcKeys } from "./codeTrpcKeys.ts"
import { CodeTRPCProvider, OptionalCodeTRPCProvider } from "./CodeTRPCProvider.tsx"
import { useCodeTRPC, useOptionalCodeTRPC } from "./useCodeTRPC.ts"

const client = {
  url: "/api/code-trpc",
  isQuorvelTeam: () => false,
  generateForcedSamplingHeaders
}
const session = { organization: { id: "one", name: "One", featureFlags: {} } }

function Way() {
  return <p>{useOptionalCodeTRPC() ? "a way" : "no way"}</p>
}

/**
 * Reads from the same queryClient that the test fills. Until there is data the paragraph is empty.
 */
function Title() {
  const { data } = useQuery(useCodeTRPC().sessions.byId.queryOptions({ id: "one" }), queryClient)
  return <p>{data?.title}</p>
}

it("has no way to coding while nobody is signed in", async () => {
  await mount(
    <CodeTRPCProvider {...client} session={null}>
      <Way />
    </CodeTRPCProvider>
  )
  await expect.element(page.getByText("no way")).toBeVisible()
})

it("shows what others write under the same key", async () => {
  // Written before the mount, so that the title is there at the first render. It shows up only if
  // useCodeTRPC and codeTrpcKeys build the same key from { id: "one" }.
  queryClient.setQueryData(codeTrpcKeys.sessions.byId.queryKey({ id: "one" }), {
    title: "The tides"
  } as never)
  await mount(
    <CodeTRPCProvider {...client} session={session}>
      <OptionalCodeTRPCProvider>
        <Way />
        <Title />
      </OptionalCodeTRPCProvider>
    </CodeTRPCProvider>
  )
  await expect.element(page.getByText("The tides")).toBeVisible()
  await expect.element(page.getByText("a way")).toBeVisible()
})
