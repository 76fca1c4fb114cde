import { computed, ref, shallowRef } from 'vue'
import { findPlacesAround, findPlacesByName } from '@/host/mapService'
import type { Position } from '@/host/position'
import type { FoundPlace, PickedPlace } from '@/types/place'
import { readPoint } from '@/utils/mapPoints'

export function toPicked(place: FoundPlace): PickedPlace {
  const [lng, lat] = place.location.split(',')
  return { ...place, title: place.name, address: String(place.address), location: { lat, lng }, ad_info: { adcode: place.adcode } }
}

/** Tracks the state of a search for places. Results of earlier searches are ignored. */
function useQuestion() {
  const isAsking = ref(false)
  const failed = ref(false)
  let asked = {}

  function drop() {
    asked = {}
    isAsking.value = failed.value = false
  }

  /** Resolves with undefined if the search fails, or if a newer search or `drop` has replaced it. */
  async function ask(find: () => Promise<FoundPlace[] | undefined>) {
    const question = asked = {}
    isAsking.value = true
    failed.value = false
    const answer = await find().catch(reason => console.log('Failed to search for places', reason))
    if (question !== asked)
      return
    isAsking.value = false
    failed.value = !answer
    return answer || undefined
  }

  return { isAsking, failed, ask, drop }
}

/** Provides a position on the map, the places around it, and the selected place. */
export function usePlacePicker() {
  const centre = shallowRef<Position>()
  const places = shallowRef<FoundPlace[]>([])
  const isSearching = ref(false)
  /** Search results, or undefined before the first search. */
  const found = shallowRef<FoundPlace[]>()
  const chosen = shallowRef<FoundPlace>()
  /** Place with the check mark in the list. Undefined if the user has selected a search result. */
  const marked = shallowRef<FoundPlace>()
  const nearby = useQuestion()
  const named = useQuestion()
  const current = computed(() => isSearching.value ? named : nearby)

  /** Loads the places around a position and selects the nearest one. */
  async function lookAround(point: Position) {
    centre.value = point
    chosen.value = marked.value = undefined
    const around = await nearby.ask(() => findPlacesAround(point))
    if (!around)
      return
    places.value = around
    chosen.value = marked.value = around[0]
  }

  function openSearch() {
    named.drop()
    found.value = undefined
    isSearching.value = true
  }

  async function search(words: string) {
    if (!words.trim())
      return
    found.value = await named.ask(() => findPlacesByName(words.trim())) ?? found.value
  }

  function choose(place: FoundPlace) {
    nearby.drop()
    // Replace the nearby places only now, because they are shown again if the user closes the search without a
    // selection.
    if (isSearching.value)
      places.value = found.value ?? []
    marked.value = isSearching.value ? undefined : place
    isSearching.value = false
    chosen.value = place
    centre.value = readPoint(place.location) ?? centre.value
  }

  return {
    centre,
    places,
    isSearching,
    found,
    chosen,
    marked,
    isAsking: computed(() => current.value.isAsking.value),
    failed: computed(() => current.value.failed.value),
    lookAround,
    openSearch,
    search,
    choose,
  }
}
