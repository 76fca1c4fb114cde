/** What the backend's geocoder answers about a position. */
export interface GeocodedPlace {
  nation?: string
  province?: string
  city?: string
  county?: string
  /** The place's own name. */
  recommend?: string
  adcode?: string
  address?: string
}

/** A place that the map's search has found. */
export interface FoundPlace {
  name: string
  /** An empty list where the place has no street address. */
  address: string | []
  /** Longitude and latitude joined by ",". */
  location: string
  adcode: string
}

interface MapPoint {
  latitude: number
  longitude: number
}

/** A point on a map, in the form that the phones' maps take. */
export interface MapMarker extends MapPoint {
  id: number
  /** The picture's address; its foot stands on the point. */
  iconPath: string
  width: number
  height: number
  /** The text over the marker, always to be seen; it may have several lines. */
  callout?: { content: string, display: 'ALWAYS', padding?: number, borderRadius?: number, color?: string, bgColor?: string, fontSize?: number, textAlign?: 'center' | 'left' }
}

export interface MapLine {
  points: MapPoint[]
  /** "#" and six digits */
  color: string
  width: number
  dottedLine?: boolean
  /** Shows which way the line goes. */
  arrowLine?: boolean
  borderWidth?: number
}

export interface MapCircle extends MapPoint {
  /** metres */
  radius: number
  color: string
  fillColor: string
  strokeWidth: number
}

/** The place that was picked on the map, as the picker leaves it in the storage under "checkLocation". */
export interface PickedPlace {
  title: string
  address: string
  location: { lat: string, lng: string }
  ad_info: { adcode: string }
}

/** What a point on the map is. */
export interface RegionLocation {
  /** Of the district; 0 where the point has none. */
  code: number
  /** The name of the place. */
  recommend: string
}
