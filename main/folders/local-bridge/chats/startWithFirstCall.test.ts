/*
 * Uses a files layer whose calls land in one list, so the order of rules, start and messages can
 * be compared directly.
 */
import { expect, it } from "vitest"
import type { ReadRules } from "#shared/desktop/files-layer/messages.ts"
import { createCountingFilesLayer } from "../fixtures/createCountingFilesLayer.ts"
import { startWithFirstCall } from "./startWithFirstCall.ts"

it("starts no process before the first call, and each call goes by what may be read by then", async () => {
  const did: unknown[] = []
  let rules: ReadRules = { readScope: "whole_computer", settingsExcludedPaths: [] }
  const filesLayer = startWithFirstCall(
    {
      ...createCountingFilesLayer().filesLayer,
      start: async () => void did.push("start"),
      send: async ({ id }) => void did.push(id),
      setReadRules: ({ readScope }) => void did.push(readScope)
    },
    () => rules
  )
  await filesLayer.start()
  expect(did).toEqual([])
  // Both run up to their first wait in the same turn: the first sets the rules and begins the
  // start, the second finds equal rules and the same promise, hence one "start".
  await Promise.all([filesLayer.send({ id: 1 }), filesLayer.send({ id: 2 })])
  rules = { ...rules, readScope: "authorized_folders" }
  await filesLayer.send({ id: 3 })
  expect(did).toEqual(["whole_computer", "start", 1, 2, "authorized_folders", 3])
})
