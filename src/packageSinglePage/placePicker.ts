import { computed, ref, shallowRef } from 'vue'
import { findPlacesAround, findPlacesByName } from '@/host/mapService'
import type { Position } from '@/host/position'
import type { PickedPlace, PlaceResult } from '@/types/place'
import { parsePosition } from '@/utils/mapPoints'

export function toPickedPlace(place: PlaceResult): PickedPlace {
  const [lng, lat] = place.location.split(',')
  return { ...place, title: place.name, address: String(place.address), location: { lat, lng }, ad_info: { adcode: place.adcode } }
}

/** Tracks the state of a search for places. Results of earlier searches are ignored. */
function useSearch() {
  const isAsking = ref(false)
  const failed = ref(false)
  let latestSearch = {}

  function drop() {
    latestSearch = {}
    isAsking.value = failed.value = false
  }

  /** Resolves with undefined if the search fails, or if a newer search or `drop` has replaced it. */
  async function ask(find: () => Promise<PlaceResult[] | undefined>) {
    const ownSearch = latestSearch = {}
    isAsking.value = true
    failed.value = false
    const result = await find().catch(reason => console.log('Failed to search for places', reason))
    if (ownSearch !== latestSearch)
      return
    isAsking.value = false
    failed.value = !result
    return result || undefined
  }

  return { isAsking, failed, ask, drop }
}

/** Provides a position on the map, the places around it, and the selected place. */
export function usePlacePicker() {
  const centre = shallowRef<Position>()
  const places = shallowRef<PlaceResult[]>([])
  const isSearching = ref(false)
  /** Search results, or undefined before the first search. */
  const found = shallowRef<PlaceResult[]>()
  const chosen = shallowRef<PlaceResult>()
  /** Place with the check mark in the list. Undefined if the user has selected a search result. */
  const marked = shallowRef<PlaceResult>()
  const nearbySearch = useSearch()
  const nameSearch = useSearch()
  const currentSearch = computed(() => isSearching.value ? nameSearch : nearbySearch)

  /** Loads the places around a position and selects the nearest one. */
  async function lookAround(point: Position) {
    centre.value = point
    chosen.value = marked.value = undefined
    const nearbyPlaces = await nearbySearch.ask(() => findPlacesAround(point))
    if (!nearbyPlaces)
      return
    places.value = nearbyPlaces
    chosen.value = marked.value = nearbyPlaces[0]
  }

  function openSearch() {
    nameSearch.drop()
    found.value = undefined
    isSearching.value = true
  }

  async function search(searchText: string) {
    if (!searchText.trim())
      return
    found.value = await nameSearch.ask(() => findPlacesByName(searchText.trim())) ?? found.value
  }

  function choose(place: PlaceResult) {
    nearbySearch.drop()
    // Replace the nearby places only now, because they are shown again if the user closes the search without a
    // selection.
    if (isSearching.value)
      places.value = found.value ?? []
    marked.value = isSearching.value ? undefined : place
    isSearching.value = false
    chosen.value = place
    centre.value = parsePosition(place.location) ?? centre.value
  }

  return {
    centre,
    places,
    isSearching,
    found,
    chosen,
    marked,
    isAsking: computed(() => currentSearch.value.isAsking.value),
    failed: computed(() => currentSearch.value.failed.value),
    lookAround,
    openSearch,
    search,
    choose,
  }
}
