/*
 * Passes everything on to `CartesianChart`; `variant` comes after the spread, so "line" wins.
 */
import { CartesianChart, type CartesianChartProps } from "./CartesianChart.tsx"

export function SivoLineChart(props: CartesianChartProps) {
  return <CartesianChart {...props} variant="line" />
}
