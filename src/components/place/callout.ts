import type { MapMarker } from '@/types/place'

/** Returns the settings for a text above a marker. */
export function createCallout(content: string, colors: { color?: string, bgColor?: string } = {}): MapMarker['callout'] {
  return {
    content,
    display: 'ALWAYS',
    padding: 8,
    borderRadius: 8,
    color: '#323233',
    bgColor: '#ffffff',
    fontSize: 13,
    textAlign: 'left',
    ...colors,
  }
}
