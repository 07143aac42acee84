import { expect, it } from "vitest"
import { aRouteContext, outcomeOf } from "../../service/routes/examples/aRouteContext.ts"
import { loadTaskExecutionsPage } from "./loadTaskExecutionsPage.ts"

it("asks nothing for what is no task", async () => {
  const { context, asked } = aRouteContext()
  expect(await outcomeOf(() => loadTaskExecutionsPage(context, "7"))).toBe("not found")
  expect(asked).toEqual([])
})
