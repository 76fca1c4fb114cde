/** Parts of the address of a position, from the map service or the backend's geocoder. */
export interface GeocodedPlace {
  nation?: string
  province?: string
  city?: string
  county?: string
  /** Name of the place, such as a building. */
  recommend?: string
  adcode?: string
  address?: string
}

/** A search result of the map service. */
export interface PlaceResult {
  name: string
  /** An empty array if the place has no street address. */
  address: string | []
  /** "longitude,latitude" */
  location: string
  adcode: string
}

interface MapPoint {
  latitude: number
  longitude: number
}

/** A marker on a map, in the format of the framework's `map` component. */
export interface MapMarker extends MapPoint {
  id: number
  /** URL of the icon. The center of its bottom edge is at the position. */
  iconPath: string
  width: number
  height: number
  /** Text above the marker. It is always visible and may have several lines. */
  callout?: {
    content: string
    display: 'ALWAYS'
    padding?: number
    borderRadius?: number
    color?: string
    bgColor?: string
    fontSize?: number
    textAlign?: 'center' | 'left'
  }
}

export interface MapLine {
  points: MapPoint[]
  /** "#" and six digits. */
  color: string
  width: number
  dottedLine?: boolean
  /** Shows the direction with arrows. */
  arrowLine?: boolean
  borderWidth?: number
}

export interface MapCircle extends MapPoint {
  /** In meters. */
  radius: number
  color: string
  fillColor: string
  strokeWidth: number
}

/** A place that the user has picked on the map. The page with the map stores it under the key "checkLocation". */
export interface PickedPlace {
  title: string
  address: string
  location: { lat: string, lng: string }
  ad_info: { adcode: string }
}

/** District and name of a position. */
export interface RegionLocation {
  /** Code of the district. */
  code: number
  /** Name of the place. */
  recommend: string
}
