import { createElement, Fragment, lazy } from "react"
import { expect, it } from "vitest"
import { createSlotLists, unwrapLazy } from "./slots.ts"

const Icon = () => null
const Label = () => null

it("sorts children by component, through fragments and lazy components that have loaded", async () => {
  const LoadedLabel = lazy(async () => ({ default: Label }))
  const LoadingIcon = lazy(() => new Promise<{ default: typeof Icon }>(() => {}))
  // The first look starts the loading.
  unwrapLazy(LoadedLabel)
  await Promise.resolve()
  await Promise.resolve()

  const [icon, label, lazyLabel, lazyIcon, other] = [
    Icon,
    Label,
    LoadedLabel,
    LoadingIcon,
    "b"
  ].map((type) => createElement(type as "b"))
  const nested = createElement(Fragment, null, "text", createElement(Fragment, null, icon), label)
  expect(
    createSlotLists([nested, lazyLabel, lazyIcon, other], { icon: Icon, label: Label, note: "i" })
  ).toEqual({ icon: [icon], label: [label, lazyLabel], note: [], main: ["text", lazyIcon, other] })
})
