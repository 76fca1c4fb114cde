import type { MapMarker } from '@/types/place'

/** As many characters stand on one line over the marker. */
const lineLength = 16

export function calloutOf(address: string): MapMarker['callout'] {
  const lines = address.match(new RegExp(`.{1,${lineLength}}`, 'gu')) ?? []
  return { content: lines.join('\n'), display: 'ALWAYS', padding: 8, borderRadius: 8, color: '#323233', bgColor: '#ffffff', fontSize: 13, textAlign: 'left' }
}
