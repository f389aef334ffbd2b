#include "props/travel/forbidden_object.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

MaterialPtr SilhouetteMaterial() {
	static const MaterialPtr material = [] {
		Material silhouette;
		silhouette.kind = Material::Silhouette;
		return std::make_shared<Material>(silhouette);
	}();
	return material;
}

COMPONENT(FblForbiddenObject)
COMPONENT(FblXrayForbidden)

} // namespace Kestrane::Fablion
