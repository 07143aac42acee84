/*
 * Checks which label wins for a process and that kilobytes become megabytes, as in 1536 / 1024 =
 * 1.5.
 */
import { expect, it } from "vitest"
import { describeAppProcesses } from "./describeAppProcesses.ts"

it("names each process by what it does", () => {
  const metrics = [
    { pid: 1, type: "main", cpuSeconds: 2, memoryKb: 1536 },
    { pid: 2, type: "renderer", cpuSeconds: 0, memoryKb: 1024 },
    { pid: 3, type: "helper", name: "Files", cpuSeconds: 0, memoryKb: 1024 },
    { pid: 4, type: "GPU", cpuSeconds: 0, memoryKb: 1024 }
  ]
  // Process 1 has a page name too, yet its type "main" goes first. Process 3 has no page and falls
  // back to its name, and process 4 to its type.
  const pages = new Map([
    [1, "Recorder"],
    [2, "App window"]
  ])
  expect(describeAppProcesses(metrics, pages)).toEqual([
    { pid: 1, label: "Main process", cpuSeconds: 2, memoryMb: 1.5 },
    { pid: 2, label: "App window", cpuSeconds: 0, memoryMb: 1 },
    { pid: 3, label: "Files", cpuSeconds: 0, memoryMb: 1 },
    { pid: 4, label: "GPU", cpuSeconds: 0, memoryMb: 1 }
  ])
})
