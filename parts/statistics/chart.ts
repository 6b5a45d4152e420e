/*
 * Draws labelled series on a canvas as a doughnut, bar or line chart with Chart.js. `drawChart`
 * resolves the CSS colours, builds the configuration for the kind and adds the plugins, which
 * paint the background before the data and print numbers over bars after it. The configuration's
 * colours are read once, when the chart is made, while the background reads its own at each
 * drawing.
 */
import {
  ArcElement, BarController, BarElement, CategoryScale, Chart, DoughnutController, Legend, LinearScale, LineController, LineElement, PointElement, Tooltip, type ChartConfiguration, type Plugin,
} from 'chart.js'
import type { ChartData } from '../../records/figures'
import { shadeOf } from './shades'

// Chart.js throws an error for a chart type or scale that isn't registered, so a new kind needs
// its parts here.
Chart.register(ArcElement, BarController, BarElement, CategoryScale, DoughnutController, Legend, LinearScale, LineController, LineElement, PointElement, Tooltip)

export type ChartKind = 'pie' | 'bar' | 'line'

const theme = (name: string) => getComputedStyle(document.documentElement).getPropertyValue(name).trim()

/**
 * Fills the chart's background, which would turn black in a saved picture because it is transparent. Highlights the
 * selected bar.
 */
const ground: Plugin = {
  id: 'ground',
  beforeDraw({ ctx, width, height, chartArea: { top, bottom }, scales: { x }, tooltip }) {
    ctx.fillStyle = theme('--card')
    ctx.fillRect(0, 0, width, height)
    // A hidden tooltip has opacity 0 but can still hold its last points, which would leave the
    // highlight in place.
    const [tapped] = tooltip?.opacity ? tooltip.dataPoints ?? [] : []
    // A doughnut has no x scale and gets only the background.
    if (!x || !tapped) return
    // `autoSkip: false` keeps one tick per label, so this is the width of one label's band: 300
    // pixels with 6 labels give 50, starting 25 left of the centre.
    const band = x.width / Math.max(x.ticks.length, 1)
    ctx.fillStyle = theme('--ground')
    ctx.fillRect(x.getPixelForValue(tapped.dataIndex) - band / 2, top, band, bottom - top)
  },
}

/** Prints each bar's value if it is high enough. */
const values: Plugin = {
  id: 'values',
  afterDatasetsDraw(chart) {
    const { ctx, data } = chart
    Object.assign(ctx, { fillStyle: '#fff', textAlign: 'center', textBaseline: 'middle', font: '12px sans-serif' })
    data.datasets.forEach((series, at) => chart.getDatasetMeta(at).data.forEach((bar, index) => {
      const { x, y, height } = bar.getProps(['x', 'y', 'height'] as never) as { x: number; y: number; height: number }
      // `y` is the bar's upper edge: at 100 with height 40, the text is centred at 120. In less
      // than 14 pixels the 12-pixel text would hardly fit.
      if (height >= 14) ctx.fillText(String(series.data[index]), x, y + height / 2)
    }))
  },
}

/** Wraps long names instead of rotating them. */
const inLines = (name: string) => name.match(/.{1,5}(?=-|$)|.{1,5}/g) ?? name

/** `hasLegend`: the chart itself shows the names. */
export function drawChart(canvas: HTMLCanvasElement, kind: ChartKind, { labels, series }: ChartData, hasLegend: boolean): Chart {
  // A canvas can't use CSS variables, so the document resolves them.
  const colourOf = (at: number) => {
    // Overwrites the canvas's own text colour at each call. The canvas must already be in the
    // document, or the computed colour is empty.
    canvas.style.color = shadeOf(at)
    return getComputedStyle(canvas).color
  }
  const isPie = kind === 'pie'
  const sum = (all: readonly number[]) => all.reduce((total, one) => total + one, 0)
  const legend = { labels: { boxWidth: 12, boxHeight: 12, color: theme('--ink'), font: { size: 14 } } }
  const tooltip = { titleFont: { size: 14 }, bodyFont: { size: 14 }, padding: 10 }
  const common = { animation: false, maintainAspectRatio: false, layout: { padding: 12 } } as const

  // A doughnut is coloured by slice, the other kinds by series. Its tooltip adds the share of the
  // whole dataset: 5 out of 5 and 15 shows 25.00%. Bars of several series are stacked, lines are
  // not.
  const config: ChartConfiguration = isPie
    ? {
      type: 'doughnut',
      data: { labels, datasets: series.map(({ values: data }) => ({ data, backgroundColor: data.map((_value, at) => colourOf(at)), hoverBackgroundColor: data.map((_value, at) => colourOf(at)), borderWidth: 2, borderColor: theme('--card') })) },
      options: { ...common, cutout: '66%', plugins: {
        legend: { ...legend, display: hasLegend, position: 'bottom', align: 'center' },
        tooltip: { ...tooltip, callbacks: { label: ({ raw, dataset }) => ` ${raw} (${((Number(raw) / sum(dataset.data as number[])) * 100).toFixed(2)}%)` } },
      } },
      plugins: [ground],
    } satisfies ChartConfiguration<'doughnut'> as ChartConfiguration
    : {
      type: kind,
      data: { labels, datasets: series.map(({ name: label, values: data }, at) => ({ label, data, backgroundColor: colourOf(at), hoverBackgroundColor: colourOf(at), borderColor: colourOf(at), barThickness: 20, pointRadius: 4 })) },
      options: {
        ...common,
        interaction: { mode: 'index', intersect: false },
        scales: {
          x: { stacked: kind === 'bar', offset: kind === 'bar' || labels.length === 1, grid: { display: false }, ticks: { autoSkip: false, maxRotation: 0, color: theme('--ink-2'), callback: (_value, at) => inLines(labels[at] ?? '') } },
          y: { stacked: kind === 'bar', beginAtZero: true, ticks: { precision: 0, color: theme('--ink-2') }, grid: { color: theme('--line') } },
        },
        // Aligns the names with the visible start of a wide chart.
        plugins: { legend: { ...legend, display: series.length > 1, align: 'start' }, tooltip },
      },
      plugins: kind === 'bar' ? [ground, values] : [ground],
    }
  // Chart.js refuses a canvas that is still in use, so the returned chart must be destroyed before
  // another is drawn there.
  return new Chart(canvas, config)
}
